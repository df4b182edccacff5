import { num, sum } from '@/common/figures'
import { cutToCents } from '@/common/money'

interface Priced {
  qty: unknown
  price?: unknown
}
/** Goods as a checkout and an order show them. */
export interface Ordered extends Priced {
  name: string
  picture?: string | null
  tags?: readonly (string | undefined)[]
}
/** What goods come to, cut to the cent, as a cart, a checkout and an order say it. */
export const totalOf = (lines: readonly Priced[]) => cutToCents(sum(lines, ({ qty, price }) => num(qty) * num(price)))
export const countOf = (lines: readonly Pick<Priced, 'qty'>[]) => sum(lines, ({ qty }) => num(qty))

/**
 * Lines by who sells them, in the order in which sellers first appear. Where two sellers may have one name, a key tells
 * them apart.
 */
export function groupLines<Line>(lines: readonly Line[], titleOf: (line: Line) => string, keyOf = titleOf) {
  const groups = new Map<string, { key: string; title: string; lines: Line[] }>()
  for (const line of lines) {
    const key = keyOf(line)
    const group = groups.get(key)
    if (group) group.lines.push(line)
    else groups.set(key, { key, title: titleOf(line), lines: [line] })
  }
  return [...groups.values()]
}

/** Goods may have several pictures, with "," between them. */
export const picturesOf = (pictures?: string | null) => pictures?.split(',').filter(Boolean) ?? []
export const firstPicture = (pictures?: string | null) => picturesOf(pictures)[0] ?? ''
