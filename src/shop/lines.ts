import { sum } from '@/common/figures'
import { num, priceFormat3 } from '@/common/money'

interface Priced {
  qty: unknown
  price?: unknown
}
/** What goods come to, cut to the cent, as a cart, a checkout and an order say it. */
export const totalOf = (lines: readonly Priced[]) => priceFormat3(sum(lines, ({ qty, price }) => num(qty) * num(price)))
export const countOf = (lines: readonly Pick<Priced, 'qty'>[]) => sum(lines, ({ qty }) => num(qty))

/** Lines by who sells them, in the order in which sellers first appear. */
export function groupLines<Line>(lines: readonly Line[], titleOf: (line: Line) => string) {
  const groups = new Map<string, Line[]>()
  for (const line of lines) {
    const title = titleOf(line)
    const group = groups.get(title)
    if (group) group.push(line)
    else groups.set(title, [line])
  }
  return [...groups].map(([title, lines]) => ({ title, lines }))
}

/** Goods may have several pictures, with "," between them. */
export const firstPicture = (pictures?: string | null) => pictures?.split(',')[0] ?? ''
