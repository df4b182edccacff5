import { approve, checkGoods } from '../checking.ts'
import { create, type StoredDocument, take, waiting } from '../engine.ts'
import { revalue, shelfAt } from '../journals/stock.ts'
import type { Past } from '../past.ts'
import type { Params } from '../rows.ts'
import { cent } from '../seed/dice.ts'
import { num, sum } from '../trade.ts'

const gain = ({ actcostprice, oldcostprice, stockqty }: Params) =>
  cent((num(actcostprice) - num(oldcostprice)) * num(stockqty))
const gainWithoutTax = ({ actnotaxcostprice, oldnotaxcostprice, stockqty }: Params) =>
  cent((num(actnotaxcostprice) - num(oldnotaxcostprice)) * num(stockqty))
const above = (of: (line: Params) => number) => (line: Params) => Math.max(of(line), 0)
const below = (of: (line: Params) => number) => (line: Params) => Math.max(-of(line), 0)

const costRevaluations: StoredDocument = {
  name: '盈亏单',
  code: 'P0604',
  number: ['pcostlosscode', 'YK'],
  lines: 'costlossdList',
  operations: { save: 'costlossmSave', update: 'costlossmUpdate', load: 'costlossm', list: 'costlossmPage' },
  steps: {
    costlossmCostLossAudit: {
      from: [0],
      to: 1,
      takes: ['remarks'],
      does(call, bill) {
        const shelves = bill.costlossdList.map((line: Params) => ({ line, shelf: shelfAt(call.world, bill, line) }))
        for (const { line, shelf } of shelves) {
          revalue(call, bill, shelf, num(line.actcostprice), call.at ? num(line.oldcostprice) : undefined)
          shelf.notaxcostprice = num(line.actnotaxcostprice)
        }
        approve(call, bill)
      },
    },
  },
  search: ['pcostlosscode'],
  complete(lines) {
    checkGoods(lines, 'actcostprice', 'actnotaxcostprice')
    for (const line of lines) {
      // Not everybody who re-values goods is told what they were worth.
      line.oldcostprice ??= line.costprice
      line.oldnotaxcostprice ??= line.notaxcostprice
      line.costamount = gain(line)
    }
    return {
      totalprofitcostamount: sum(lines, above(gain)),
      totalprofitnotaxcostamount: sum(lines, above(gainWithoutTax)),
      totallosscostamount: sum(lines, below(gain)),
      totallossnotaxcostamount: sum(lines, below(gainWithoutTax)),
    }
  },
}
export const documents = [costRevaluations]
export const counters = { 成本盈亏待审核: waiting(costRevaluations, 0, () => ({})) }

/** The costs of today are those that came out of it. */
export function seed(past: Past) {
  for (const [place, call] of past.calls(6).entries()) {
    const isChecked = place < 4
    const lines = past.lines(call, 1).map((line) => {
      const part = 0.9 + past.roll(20) / 100
      return {
        ...line,
        stockqty: past.lying(call, line),
        actcostprice: line.costprice,
        actnotaxcostprice: line.notaxcostprice,
        oldcostprice: cent(num(line.costprice) * part),
        oldnotaxcostprice: cent(num(line.notaxcostprice) * part),
        profitlossreason: '运费分摊',
      }
    })
    if (!isChecked) past.raise(lines, ['oldcostprice', 'actcostprice'], ['oldnotaxcostprice', 'actnotaxcostprice'])
    const bill = create(costRevaluations, { remarks: '', costlossdList: lines }, call)
    if (isChecked) take(costRevaluations, 'costlossmCostLossAudit', bill, call)
  }
}
