import { num } from '@/common/figures'

/** How many of something can be ordered. */
export interface Bounds {
  least: number
  most: number
  /** Only whole ones. */
  whole?: true
  /** Said to who wants fewer. */
  few?: string
}
/** A platform that doesn't say how many it has sells any number. */
export const boundsOf = ({ initialsale, platformQty }: { initialsale?: unknown; platformQty?: unknown }): Bounds => ({
  least: num(initialsale) || 1,
  most: platformQty === undefined || platformQty === null ? Number.POSITIVE_INFINITY : num(platformQty),
})

/** Fewer are there than have to be bought. */
export const isSoldOut = ({ least, most }: Bounds) => most < least

/** The nearest quantity that can be ordered, and what to say when it isn't the wanted one. */
export function keepWithin(wanted: unknown, { least, most, whole, few }: Bounds): { qty: number; told?: string } {
  const qty = whole ? Math.trunc(num(wanted)) : num(wanted)
  if (qty > most) return { qty: most, told: `订购数量最大为${most}` }
  if (qty < least) return { qty: least, told: few ?? `最小起订数${least}` }
  return { qty }
}
