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

/** What documents of the stock say besides their goods. */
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

/** A stored bill that has no other page says here which one it is, and how far it has come. */
export const storedRows = ({ number, states }: BillDocument, label: string, bill: Bill): FormRow<Bill>[] =>
  bill[number] ? [{ label, field: number, fixed: true, chip: ({ approval }) => stateOf(approval, states) }] : []

/** Goods of one warehouse can't stay on a bill that is about another one. True when they are gone, or there were none. */
export async function leavesLines(lines: ShallowRef<Line[]>) {
  if (lines.value.length && !(await askAct('你确定要清空商品吗'))) return false
  lines.value = []
  return true
}
