import { num } from '@/common/figures'
import { money, yuanIfTold } from '@/common/money'
import { seesCosts } from '@/common/role'
import { isGiven } from '@/common/text'
import type { Fact } from '@/components/Facts.vue'
import type { FormRow } from '@/components/form/rows'
import type { Bill, BillField } from '@/records/bills'
import { offFact } from './details'
import { payableOf } from './documents/purchaseReturn'

/** A fact with a cost; "--" if the user may not see it. */
export const costFact = (label: string, field: BillField): Fact<Bill> => ({
  label,
  field,
  shows: ({ [field]: cost }) => (isGiven(cost) ? money(cost) : '--'),
})

/** What is due for goods at this cost. */
export const payableFact = (cost: 'totalincostamount' | 'totalnotaxcostamount'): Fact<Bill> => ({
  label: '应付',
  field: 'payableamount',
  accent: 'decided',
  shows: (bill) => yuanIfTold(payableOf(bill, bill[cost])),
})

/** The sums of a purchase or a purchase return, where it is checked or settled. */
export const purchaseFacts: Fact<Bill>[] = [
  { label: '供应商', field: 'suppliername' },
  costFact('成本合计', 'totalincostamount'),
  { label: '邮费', field: 'transferamount', kind: 'price' },
  offFact,
  payableFact('totalincostamount'),
]

/** The discount on the whole bill. Hidden from users who may not see costs. */
export const letOffRow: FormRow<Bill> = {
  label: '优惠',
  field: 'discountamount',
  get hidden() {
    return !seesCosts()
  },
  kind: 'figure',
  hint: '输入优惠金额',
  wrong({ discountamount, totalincostamount }) {
    if (!isGiven(totalincostamount)) return ''
    const [off, all] = [num(discountamount), num(totalincostamount)]
    if (off * all < 0) return '优惠金额不能小于0'
    return Math.abs(off) > Math.abs(all) ? '优惠金额不能大于开单金额' : ''
  },
}
