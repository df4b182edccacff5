import { num, sum } from '@/common/figures'
import { cutToCents } from '@/common/money'

interface Priced {
  qty: unknown
  price?: unknown
}
/** A line of goods in a checkout or an order. */
export interface Ordered extends Priced {
  name: string
  picture?: string | null
  tags?: readonly (string | undefined)[]
}
/** The total price of lines, cut to the cent. Carts, checkouts and orders use it. */
export const totalOf = (lines: readonly Priced[]) => cutToCents(sum(lines, ({ qty, price }) => num(qty) * num(price)))
export const countOf = (lines: readonly Pick<Priced, 'qty'>[]) => sum(lines, ({ qty }) => num(qty))

/**
 * Groups lines by seller, in the order in which the sellers first appear. If two sellers can have the same name, give a
 * key.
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

/** The addresses of pictures, which records join by ",". */
export const picturesOf = (pictures?: string | null) => pictures?.split(',').filter(Boolean) ?? []
export const firstPicture = (pictures?: string | null) => picturesOf(pictures)[0] ?? ''
