import { type Call, type Handlers, refuse, timeOf } from '../call.ts'
import { create, known, type StoredDocument } from '../engine.ts'
import { moveBack, moveGoods } from '../journals/stock.ts'
import type { Past } from '../past.ts'
import { bought, checkReturn, offBack, returnable } from '../returns.ts'
import { seesCost } from '../rights.ts'
import { isGiven, type Params } from '../rows.ts'
import { checkFigures, num, terms, unsettle } from '../trade.ts'
import { buyerOf, payable, purchases, purchaseTotals, settlement } from './purchases.ts'

/** They are worth what the supplier gives back for them, so that a purchase that is undone leaves nothing behind. */
const goingBack = ({ indList }: Params) =>
  indList.map((line: Params) => ({ ...line, qty: num(line.qty), worth: num(line.qty) * num(line.incost) }))
function check(call: Call, bill: Params) {
  const stored = known(purchaseReturns, bill, call.world)
  if (!seesCost(call) && num(bill.transferamount) !== num(stored?.transferamount))
    refuse('没有查看成本的权限，不能修改运费')
  checkReturn(bought, purchases, 'suppliercode', bill, call)
}

/** The app works out what is let off from the costs. Where it isn't told them, that is done here. */
function discountOf({ discountamount, ...sent }: Params, lines: Params[], call: Call) {
  const stored = known(purchaseReturns, sent, call.world)
  const before = stored ? offBack(purchases, stored.indList, call.world) : 0
  return seesCost(call) || num(discountamount) !== before ? discountamount : offBack(purchases, lines, call.world)
}

const purchaseReturns: StoredDocument = {
  name: '采购退货单',
  code: 'P0301',
  number: ['pincode', 'CT'],
  lines: 'indList',
  operations: { update: 'inmUpdateReturn', load: 'inmGetVoByFP', list: 'inmReturnPage' },
  steps: {
    inmCheckReturnBill: {
      from: [0],
      to: 1,
      takes: [...terms, 'discountamount', 'transferamount'],
      does(call, bill) {
        check(call, bill)
        // Less than nothing: the supplier gives it back.
        Object.assign(bill, buyerOf(bill, call), { totalcostamount: payable(bill) })
        if (bill.totalcostamount > 0) refuse('运费不能大于退货金额')
        moveGoods(call, bill, goingBack(bill))
      },
    },
    inmSettleReturnBill: settlement,
    inmUnSettleReturnBill: { from: [2], to: 1, does: unsettle },
    inmUncheckReturnBill: { from: [1], to: 0, does: moveBack },
  },
  search: ['suppliername', 'pincode', 'buyername'],
  complete(lines, sent, call) {
    if (!isGiven(sent.suppliercode)) refuse('供应商不能为空')
    if (!lines.length) refuse('商品不能为空')
    checkFigures(lines, -1)
    check(call, { ...sent, indList: lines })
    return {
      ...purchaseTotals(lines, { ...sent, discountamount: discountOf(sent, lines, call) }),
      ...buyerOf(sent, call),
    }
  },
}
export const documents = [purchaseReturns]

/** Now and then something was wrong with the goods. */
export function seed(past: Past) {
  past.writtenBefore(purchases)
  for (const call of past.purchasing(9)) {
    const lines = returnable(bought, purchases, { docdateendTime: timeOf(call), size: 500 }, call).records
    if (!lines.length) continue
    const { suppliercode, suppliername, buyername, buyercode, ...line } = past.of(lines)
    const { docno: sourceincode, indexid: sourceinindexid } = line
    const back = { ...line, unittotalqty: -1, qty: -1, sourcepincode: sourceincode, sourceincode, sourceinindexid }
    const who = { suppliercode, suppliername, buyername, buyercode }
    const bill = create(purchaseReturns, { ...who, ...past.terms(), indList: [back] }, call)
    past.proceed(purchaseReturns, bill, call, 'inmCheckReturnBill', 'inmSettleReturnBill')
  }
}

export const handlers: Handlers = {
  /** Answers a list of the one bill. */
  inmSaveReturn: (sent, call) => [create(purchaseReturns, sent, call)],
  inmIndpage(params, call) {
    const { records, ...page } = returnable(bought, purchases, params, call)
    const onShelf = ({ comno, locationcode, itemcode }: Params) =>
      call.world.stock.find(
        (row) => row.comno === comno && row.locationcode === locationcode && row.itemcode === itemcode,
      )?.salesqty ?? 0
    const rows = records.map((line) => ({
      ...line,
      canreturnqty: num(line.qty) - line.returnqty,
      salesqty: onShelf(line),
    }))
    return { ...page, records: rows }
  },
}
