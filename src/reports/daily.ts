import { num } from '@/common/figures'
import { inCents } from '@/common/money'
import type { Statistic } from '@/records/reports'

/** A part of a total in the daily report. */
export interface Part {
  name: string
  amount: number
  color?: string
}
export interface Share extends Part {
  /** The share in the total, with two decimals. */
  percent: string
}
type Entries = readonly (Statistic | undefined)[]

const palette =
  '#F7C739 #73DEB3 #73A0FA #7585A2 #b92b27 #1565C0 #ee9ca7 #ffdde1 #2980B9 #6DD5FA #99f2c8 #3f2b96 #00b09b #ff9966 #FFD200 #DCE35B #fc67fa #CFDEF3'.split(
    ' ',
  )

/** The colour depends on the index in `entries`. Missing entries are left out. */
export const partsOf = (entries: Entries = []): Required<Part>[] =>
  entries.flatMap((entry, place) => {
    const { statisticsName: name = '', statisticsAmount } = entry ?? {}
    return entry ? [{ name, amount: num(statisticsAmount), color: palette[place % palette.length] as string }] : []
  })

export function sharesOf(entries: Entries = []): Share[] {
  const parts = partsOf(entries)
  const total = parts.reduce((sum, { amount }) => sum + amount, 0)
  return parts.map((part) => ({ ...part, percent: inCents(total ? (100 * part.amount) / total : 0) }))
}

const usual = ['支付宝', '微信', '现金']
/** Sorts the usual ways to pay to the front. */
export const usualFirst = (shares: readonly Share[]) => [
  ...usual.flatMap((name) => shares.filter((share) => share.name === name)),
  ...shares.filter(({ name }) => !usual.includes(name)),
]
