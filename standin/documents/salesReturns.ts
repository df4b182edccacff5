import { type Call, type Handlers, refuse, timeOf } from '../call.ts'
import { create, type StoredDocument } from '../engine.ts'
import { dealings, moveBack, moveGoods } from '../journals/stock.ts'
import type { Past } from '../past.ts'
import { checkReturn, returnable, sold } from '../returns.ts'
import { isGiven, type Params } from '../rows.ts'
import { checkFigures, receivable, salesTotals, saleTerms, unsettle } from '../trade.ts'
import { leaving, sales, settlement, withDiscount } from './sales.ts'

/** What comes back is worth what it cost when it was sold, so that nothing is earned on a sale that is undone. */
const comingBack = ({ world }: Call, bill: Params) =>
  leaving(bill).map((line: Params) => {
    // Its lines still name the one who sold them.
    const salesmanname = bill.salesmanname || line.salesmanname
    const sale = dealings(world).find(
      ({ docno, indexid }) => docno === line.sourceoutcode && String(indexid) === String(line.sourceoutindexid),
    )
    return { ...line, salesmanname, ...(sale && { worth: (line.qty * sale.costamount) / sale.qty }) }
  })
const check = (call: Call, bill: Params) => checkReturn(sold, sales, 'customercode', bill, call)

const salesReturns: StoredDocument = {
  name: '销售退货单',
  code: 'P0501',
  number: ['poutcode', 'XT'],
  lines: 'outdList',
  operations: { save: 'outmSave', update: 'outmUpdate', load: 'outmGetVoByFP', list: 'outmReturnPage' },
  steps: {
    outmCheckReturnBill: {
      from: [0],
      to: 1,
      takes: saleTerms,
      does(call, bill) {
        check(call, bill)
        bill.receivableamount = receivable(bill)
        moveGoods(call, bill, comingBack(call, bill))
      },
    },
    outmSettleReturnBill: settlement,
    outmUnSettleReturnBill: { from: [2], to: 1, does: unsettle },
    outmUnCheckReturnBill: { from: [1], to: 0, does: moveBack },
  },
  search: ['customername', 'poutcode', 'salesmanname'],
  complete(lines, sent, call) {
    if (!isGiven(sent.customercode)) refuse('客户不能为空')
    if (!lines.length) refuse('商品不能为空')
    checkFigures(lines, -1)
    check(call, { ...sent, outdList: lines })
    return { ...withDiscount(salesTotals(lines), sent), returntype: '销售退货' }
  },
}
export const documents = [salesReturns]

/** Now and then one of the goods comes back. */
export function seed(past: Past) {
  past.writtenBefore(sales)
  for (const call of past.calls(16)) {
    const lines = returnable(sold, sales, { docdateendTime: timeOf(call), size: 500 }, call).records
    if (!lines.length) continue
    const { customercode, customername, salesmanname, salesmancode, ...line } = past.of(lines)
    const { docno: sourceoutcode, indexid: sourceoutindexid } = line
    const back = { ...line, unittotalqty: -1, qty: -1, amount: -line.price, sourceoutcode, sourceoutindexid }
    const who = { customercode, customername, salesmanname, salesmancode }
    const bill = create(salesReturns, { ...who, ...past.terms(), outdList: [back] }, call)
    past.proceed(salesReturns, bill, call, 'outmCheckReturnBill', 'outmSettleReturnBill')
  }
}

export const handlers: Handlers = {
  outdReturnPage: (params, call) => returnable(sold, sales, params, call),
}
