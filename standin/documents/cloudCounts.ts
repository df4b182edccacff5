import { refuse } from '../call.ts'
import { approve, checkGoods } from '../checking.ts'
import { create, type StoredDocument } from '../engine.ts'
import { moveBack, moveGoods } from '../journals/stock.ts'
import type { Past } from '../past.ts'
import type { Params } from '../rows.ts'
import { cloudCustomer, cloudPlaces } from '../seed/cloud.ts'
import { inAll } from '../seed/dice.ts'
import { num, sum } from '../trade.ts'

/** What lies in the cloud warehouse is counted there, and is never more than the books say. */
const cloudCounts: StoredDocument = {
  name: '云仓盘点单',
  code: 'P061402',
  is: ({ iscloudware }) => Number(iscloudware) === 1,
  number: ['pstockcheckcode', 'YP'],
  lines: 'stockcheckdList',
  operations: {
    save: 'stockcheckmSave1',
    update: 'stockcheckmUpdate1',
    load: 'stockcheckm1',
    list: 'stockcheckmPage1',
  },
  steps: {
    stockCheckAudit1: {
      from: [0],
      to: 1,
      does(call, bill) {
        const counted = bill.stockcheckdList.map((line: Params) => ({ ...line, qty: num(line.qty) }))
        moveGoods(call, bill, counted)
        approve(call, bill)
      },
    },
    stockCheckBackAudit1: { from: [1], to: 0, does: moveBack },
    stockCheckInvalid1: { from: [0], to: -1 },
  },
  search: ['pstockcheckcode'],
  complete(lines, { iscloudware }) {
    checkGoods(lines)
    for (const line of lines) {
      line.qty = inAll(num(line.actualqty), -num(line.stockqty))
      if (line.qty > 0) refuse(`${line.itemname}的实盘数大于库存数`)
    }
    return { iscloudware: num(iscloudware), lossqty: sum(lines, ({ qty }) => -qty) }
  },
}
export const documents = [cloudCounts]

export function seed(past: Past) {
  for (const call of past.calls(8)) {
    const place = past.of(cloudPlaces.filter(({ comno }) => comno === call.session.comno))
    const shelves = past.firm.cloudStock.filter(({ locationcode }) => locationcode === place.locationcode)
    // What was counted then is there today.
    const stockcheckdList = [past.of(shelves.slice(0, 8)), past.of(shelves.slice(8))].map(({ id, ...row }) => ({
      ...row,
      actualqty: row.stockqty,
      stockqty: row.stockqty + past.roll(2),
      profitlossreason: '',
    }))
    const bill = { ...cloudCustomer(place, past.world.customers), iscloudware: 1, remarks: '', stockcheckdList }
    past.proceed(cloudCounts, create(cloudCounts, bill, call), call, 'stockCheckAudit1')
  }
}
