import { num, priceFormat3 } from '@/common/money'

interface Priced {
  qty: unknown
  price?: unknown
}
/** What goods come to, cut to the cent, as a cart, a checkout and an order say it. */
export const totalOf = (lines: readonly Priced[]) =>
  priceFormat3(lines.reduce((sum, { qty, price }) => sum + num(qty) * num(price), 0))
export const countOf = (lines: readonly Pick<Priced, 'qty'>[]) =>
  Number(lines.reduce((sum, { qty }) => sum + num(qty), 0).toFixed(4))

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
