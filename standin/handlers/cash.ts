import type { Call, Handlers } from '../call.ts'
import { cash } from '../journals/cash.ts'
import { dayTests, equals, holds, inShop, narrow, type Params, paged } from '../rows.ts'
import { sum } from '../trade.ts'
import { ofOwnShops } from '../users.ts'

/** What came in and what went out, a row for each bill that it was for. */

/** What the entry's own document stands for. */
export const moneyKinds: Record<string, string> = {
  A0101: '收欠款',
  A0102: '付欠款',
  A0105: '预收款',
  A0106: '预付款',
  A0108: '其他支出',
  A0109: '其他收入',
  A0110: '费用报销',
  P0201: '采购入库',
  P0301: '采购退货',
  P0401: '销售出库',
  P0501: '销售退货',
}
const tests = {
  ...dayTests('accountdate'),
  customername: holds('customername'),
  suppliername: holds('suppliername'),
  billcode: holds('billcode'),
  sourcefunction: equals('functioncode'),
  comno: inShop('comno'),
  acctype: equals('acctype'),
  /** Bills over goods move money when they are settled, all others when they are checked. */
  approval: ({ functioncode }: Params, wanted: unknown) => Number(wanted) === (functioncode.startsWith('P') ? 2 : 1),
}

const find = (kind: 'receipt' | 'payment', params: Params, call: Call) => {
  const rows = ofOwnShops(cash.standing(call.world), call)
    .filter((entry) => entry.kind === kind)
    .map((entry) => ({
      ...entry,
      businesstype: moneyKinds[entry.functioncode],
      billcode: entry.debtcode ?? entry.docno,
      functioncode: entry.debtfunction ?? entry.functioncode,
    }))
  return narrow(rows, { ...params, comno: params.comno || call.session.comno }, tests).reverse()
}
const page = (kind: 'receipt' | 'payment') => (params: Params, call: Call) => paged(find(kind, params, call), params)
const total = (kind: 'receipt' | 'payment') => (params: Params, call: Call) => ({
  totalamout: sum(find(kind, params, call), ({ amount }) => amount),
})

export const handlers: Handlers = {
  financeReceiptDetails: page('receipt'),
  financeReceiptTotel: total('receipt'),
  financePayDetails: page('payment'),
  financePayDetailsTotal: total('payment'),
}
