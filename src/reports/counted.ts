import { num } from '@/common/figures'
import { money } from '@/common/money'
import { seesCosts } from '@/common/role'
import { is } from '@/common/text'
import type { Fact } from '@/components/Facts.vue'
import type { CountedStock, DifferenceTotals } from '@/records/reports'
import { amount, count, goodsFacts, momentAnd } from './facts'

const [itemName, ...otherFacts] = goodsFacts as [Fact<CountedStock>, ...Fact<CountedStock>[]]
const place: Fact<CountedStock>[] = [
  { label: '仓库', field: 'location' },
  { label: '仓位', field: 'bin' },
]
export const countedGoods = [...otherFacts, ...place]
export const countedFigures = [
  count('盘前', 'stockqty'),
  count('实盘', 'actualqty'),
  count('盈亏', 'qty'),
  amount('盈亏额', 'costpriceAll'),
] satisfies Fact<CountedStock>[]

/** Surplus is red and loss is green, as shops are used to. */
export const difference = ({ type }: CountedStock) =>
  is(type, 1) ? ({ name: '盘盈', tone: 'bad' } as const) : ({ name: '盘亏', tone: 'good' } as const)
/** For totals, in which surplus and loss may be equal: then it gives undefined. */
export const differenceIfAny = (row: CountedStock) => (is(row.type, 3) ? undefined : difference(row))

export const countedLine = {
  head: ({ pprofitlosscode }: CountedStock) => pprofitlosscode,
  under: ({ docdate, approvername }: CountedStock) => momentAnd(docdate, approvername),
  facts: [itemName, ...countedGoods],
  figures: countedFigures,
}

const totalsOf = (name: string, field: keyof DifferenceTotals): Fact<DifferenceTotals>[] => [
  {
    label: `${name}额`,
    field,
    accent: 'amount',
    fits: seesCosts,
    shows: (totals) => money(totals[field]?.[0]?.amount),
  },
  { label: `${name}数量`, field, kind: 'qty', shows: (totals) => String(num(totals[field]?.[0]?.num) || '') },
  { label: `${name}品种`, field, kind: 'qty', shows: (totals) => String(num(totals[field]?.[0]?.variety) || '') },
]
const [found, missing] = [totalsOf('盘盈', 'Profit'), totalsOf('盘亏', 'Loss')]
/** The surplus in the left column, the loss in the right one. */
export const differenceTotals = found.flatMap((fact, place) => [fact, missing[place] as Fact<DifferenceTotals>])
