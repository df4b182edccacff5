import { dateRow, notesRow } from '@/bills/headerRows'
import MomentSheet from '@/bills/MomentSheet.vue'
import type { FormRow } from '@/components/form/rows'
import { slideIn } from '@/components/slideIn'
import type { Bill } from '@/records/bills'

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
