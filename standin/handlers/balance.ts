import type { Handlers } from '../call.ts'
import { fullDay } from '../dates.ts'
import { shopFor } from '../engine.ts'
import { stockEntries } from '../journals/stock.ts'
import { type Params, paged } from '../rows.ts'
import { cloudAt } from '../seed/cloud.ts'
import { sum } from '../trade.ts'

/** Stock-takes and cost corrections; everything else is goods that came or went. */
const counted = ['P0603', 'P0614']
const vat = 1.13

/** What was taken back counts as less on its own side, and not on the other: sales that never were aren't purchases. */
const isMore = (figure: 'qty' | 'costamount') => (entry: Params) => entry[figure] > 0 !== Boolean(entry.reverses)
const isLess = (figure: 'qty' | 'costamount') => (entry: Params) => !isMore(figure)(entry)

/** What such goods came to: their number, their cost, and the cost without tax. */
const comeTo = (entries: Params[], sign = 1) => {
  const cost = sum(entries, ({ costamount }) => sign * costamount)
  return { qty: sum(entries, ({ qty }) => sign * qty), cost, notaxcost: sum([{ cost }], () => cost / vat) }
}
const named = ({ qty, cost, notaxcost }: ReturnType<typeof comeTo>, name: string) => ({
  [`${name}qty`]: qty,
  [`${name}cost`]: cost,
  [`${name}notaxcost`]: notaxcost,
})

export const handlers: Handlers = {
  /** The figures of one month: what was there at its beginning and end, and all that lies between. */
  balancePageSummary({ year, month, comno }, call) {
    const shop = shopFor({ comno }, call)
    const asked = fullDay(`${year}-${month}`)
    // What lies in the cloud warehouse is no stock of the shop, as on all its other pages.
    const entries = stockEntries(call.world).filter((entry) => entry.comno === shop && !cloudAt(entry.locationcode))
    const monthOf = ({ accountdate }: Params) => accountdate.slice(0, 7)
    const until = entries.filter((entry) => monthOf(entry) <= asked)
    if (!until.length) return paged([], {})
    const during = until.filter((entry) => monthOf(entry) === asked)
    const moved = during.filter((entry) => entry.qty && !counted.includes(entry.functioncode))
    const taken = during.filter((entry) => entry.qty && counted.includes(entry.functioncode))
    const revalued = during.filter((entry) => !entry.qty)
    const { cost: costprofit, notaxcost: costnotaxcost } = comeTo(revalued.filter(isMore('costamount')))
    const { cost: costloss, notaxcost: costlossnotaxcost } = comeTo(revalued.filter(isLess('costamount')), -1)
    return paged(
      [
        {
          ...named(comeTo(until), 'prevend'),
          ...named(comeTo(until.filter((entry) => monthOf(entry) < asked)), 'end'),
          ...named(comeTo(moved.filter(isMore('qty'))), 'in'),
          ...named(comeTo(moved.filter(isLess('qty')), -1), 'out'),
          ...named(comeTo(taken.filter(isMore('qty'))), 'profit'),
          ...named(comeTo(taken.filter(isLess('qty')), -1), 'loss'),
          ...{ costprofit, costnotaxcost, costloss, costlossnotaxcost },
        },
      ],
      {},
    )
  },
}
