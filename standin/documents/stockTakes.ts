import { approve, checkGoods } from '../checking.ts'
import { create, type StoredDocument, waiting } from '../engine.ts'
import { moveGoods } from '../journals/stock.ts'
import type { Past } from '../past.ts'
import type { Params } from '../rows.ts'
import { inAll } from '../seed/dice.ts'
import { num, sum } from '../trade.ts'
import type { World } from '../world.ts'

const found = ({ qty }: Params) => Math.max(num(qty), 0)
const missing = ({ qty }: Params) => Math.max(-num(qty), 0)

/** Where goods were counted without naming a place, they lie where the shop has them. */
function placed(world: World, { comno }: Params, line: Params) {
  const home = world.stock.find((row) => row.comno === comno && row.itemcode === line.itemcode)
  const { location, locationcode, bin } = line.location ? line : (home ?? line)
  return { ...line, location, locationcode, bin }
}

const stockTakes: StoredDocument = {
  name: '盘点单',
  code: 'P0614',
  is: ({ iscloudware }) => Number(iscloudware ?? 0) !== 1,
  number: ['pstockcheckcode', 'PD'],
  lines: 'stockcheckdList',
  operations: { save: 'stockcheckmSave', update: 'stockcheckmUpdate', load: 'stockcheckm', list: 'stockcheckmPage' },
  steps: {
    stockCheckAuditApp: {
      from: [0],
      to: 2,
      takes: ['remarks'],
      does(call, bill) {
        // What is as the books say moves nothing, but has been counted.
        const counted = bill.stockcheckdList.map((line: Params) => ({
          ...placed(call.world, bill, line),
          qty: num(line.qty),
        }))
        moveGoods(call, bill, counted)
        approve(call, bill)
      },
    },
  },
  search: ['pstockcheckcode'],
  complete(lines) {
    if (lines.length) checkGoods(lines, 'actualqty')
    for (const line of lines) line.qty = inAll(num(line.actualqty), -num(line.stockqty))
    const worth = (line: Params) => num(line.costprice)
    return {
      profitqty: sum(lines, found),
      profitcostprice: sum(lines, (line) => found(line) * worth(line)),
      lossqty: sum(lines, missing),
      losscostprice: sum(lines, (line) => missing(line) * worth(line)),
    }
  },
}
export const documents = [stockTakes]
export const counters = { 盘点待审核: waiting(stockTakes, 0) }

export function seed(past: Past) {
  for (const call of past.calls(6)) {
    // What was counted then is there today; the books said nearly as much.
    const lines = past.lines(call, 12).map(({ qty, unittotalqty, ...line }) => {
      const actualqty = past.lying(call, line)
      return { ...line, actualqty, stockqty: Math.max(actualqty + past.roll(3) - 1, 0) }
    })
    const bill = create(stockTakes, { remarks: '', stockcheckdList: lines }, call)
    past.proceed(stockTakes, bill, call, 'stockCheckAuditApp')
  }
}
