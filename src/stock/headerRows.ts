import type { ShallowRef } from 'vue'
import type { BillDocument } from '@/bills/documents/document'
import { dateRow, notesRow } from '@/bills/headerRows'
import MomentSheet from '@/bills/MomentSheet.vue'
import { askAct } from '@/components/askAct'
import type { FormRow } from '@/components/form/rows'
import { slideIn } from '@/components/slideIn'
import { stateOf } from '@/lists/states'
import type { Bill } from '@/records/bills'
import type { Line } from '@/records/goods'

/** The header rows of stock documents. */
export const header: FormRow<Bill>[] = [
  {
    ...dateRow,
    async pick({ docdate }) {
      const moment = await slideIn<string>(MomentSheet, { value: docdate, late: '单据时间不能大于当前时间' })
      return moment ? { docdate: moment } : undefined
    },
  },
  notesRow,
]

/** The number and state of a stored bill, for documents whose editor is their only page. */
export const storedRows = ({ number, states }: BillDocument, label: string, bill: Bill): FormRow<Bill>[] =>
  bill[number] ? [{ label, field: number, fixed: true, chip: ({ approval }) => stateOf(approval, states) }] : []

/** Removes all lines, after asking, when a bill gets another warehouse. True when there are none left. */
export async function leavesLines(lines: ShallowRef<Line[]>) {
  if (lines.value.length && !(await askAct('你确定要清空商品吗'))) return false
  lines.value = []
  return true
}
