import { num } from '@/common/figures'
import { cents, yuan, yuanIfTold } from '@/common/money'
import { seesCosts } from '@/common/role'
import { isGiven } from '@/common/text'
import { sellerOf } from '@/lists/shopFact'
import type { Bill, BillField } from '@/records/bills'
import type { BillDetailConfig } from './BillDetail.vue'
import type { BillEditorConfig } from './BillEditor.vue'
import { goodsDetails, pieces, priceDetails } from './line/line'

/** What stands on checked bills: those of goods that leave the shop, and those of goods that come. */

/** A discount; on goods that come back it is below zero, and leaves more of the amount. */
export const takenOff = (discount: unknown) => (cents(num(discount)) > 0 ? `-${yuan(discount)}` : yuan(-num(discount)))

export const outboundDetail = {
  title: '出库信息',
  goodsTitle: '出库商品',
  infoTitle: '订单信息',
  details: [...goodsDetails, ...priceDetails, { label: '开单价', field: 'falseprice', kind: 'price' }],
  totals: [
    { label: '合计金额', field: 'totalsumamount', kind: 'money' },
    {
      label: '优惠合计',
      field: 'discountamount',
      shows: (bill) => takenOff(num(bill.totaldiscountamount) + num(bill.discountamount)),
    },
    {
      label: '预收款支付',
      field: 'prereceiveamount',
      kind: 'money',
      fits: ({ prereceiveamount }) => num(prereceiveamount) !== 0,
    },
  ],
  due: {
    label: '应收',
    field: 'receivableamount',
    kind: 'money',
    note: (bill) => `(开单${yuan(bill.totalfalsepriceamount)})`,
  },
  info: [
    { label: '销售员', field: 'salesmanname' },
    { label: '单据日期', field: 'docdate' },
  ],
  share({ poutcode = '', comno }) {
    const comnoName = sellerOf({ comno })
    return {
      billType: 'outm',
      number: poutcode,
      comno,
      title: `${comnoName}——出库单`,
      summary: `出库单号:${poutcode}`,
      path: (token) => {
        const content = JSON.stringify({ token, identification: '', comnoName })
        return `/#/pages/H5/xiaoshouqipei?TypeUrl=qipei&content=${encodeURIComponent(content)}`
      },
    }
  },
  prints: true,
} satisfies BillDetailConfig

/**
 * Goods go from shop to shop at what they cost. Who may not see that learns how many there are, on lists, editors and
 * details alike.
 */
const seesTransfers = () => seesCosts()
export const transferAmount = (field: BillField) => (seesTransfers() ? field : undefined)
export const transferSum = (caption: string, field: BillField): BillEditorConfig['sum'] =>
  seesTransfers() ? [caption, field] : (lines) => ({ figure: String(pieces(lines)), caption: '数量' })
export const transferSums = (): Partial<BillDetailConfig> =>
  seesTransfers() ? {} : { totals: undefined, due: undefined }

/** Sums over goods that come, or go back where they came from, by the total that the backend keeps of their cost. */
export function inboundSums(total: 'totalincostamount' | 'totalnotaxcostamount') {
  const cost = (bill: Bill) => (isGiven(bill[total]) ? num(bill[total]) + num(bill.transferamount) : undefined)
  return {
    totals: [
      { label: '成本合计', field: total, shows: (bill) => yuanIfTold(cost(bill)) },
      { label: '优惠合计', field: 'discountamount', shows: ({ discountamount }) => takenOff(discountamount) },
    ],
    due: {
      label: '应付合计',
      field: total,
      shows(bill) {
        const sum = cost(bill)
        return yuanIfTold(sum && sum - num(bill.discountamount))
      },
    },
  } satisfies Partial<BillDetailConfig>
}

export const inboundDetail: BillDetailConfig = {
  title: '入库信息',
  goodsTitle: '入库商品',
  infoTitle: '入库单信息',
  priceField: 'incost',
  ...inboundSums('totalincostamount'),
  info: [
    { label: '采购员', field: 'buyername' },
    { label: '单据日期', field: 'docdate' },
  ],
  share: ({ pincode = '', suppliername, comno }) => ({
    billType: 'inm',
    number: pincode,
    comno,
    title: `${suppliername}——入库单`,
    summary: `入库单号:${pincode}`,
    path: (token) => `/#/pages/H5/rukuqipei?TypeUrl=qipei&identification=&token=${encodeURIComponent(token)}`,
  }),
}
