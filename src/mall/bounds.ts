import { num } from '@/common/figures'

/** The quantities that can be ordered. */
export interface Bounds {
  least: number
  most: number
  /** Only whole numbers. */
  whole?: true
  /** The message when fewer are ordered. */
  few?: string
}
/** Without a `platformQty` there is no limit. */
export const boundsOf = ({ initialsale, platformQty }: { initialsale?: unknown; platformQty?: unknown }): Bounds => ({
  least: num(initialsale) || 1,
  most: platformQty === undefined || platformQty === null ? Number.POSITIVE_INFINITY : num(platformQty),
})

/** True when less is in stock than the smallest order. */
export const isSoldOut = ({ least, most }: Bounds) => most < least

/** Gives the nearest quantity that can be ordered, with a message when it isn't the wanted one. */
export function keepWithin(wanted: unknown, { least, most, whole, few }: Bounds): { qty: number; told?: string } {
  const qty = whole ? Math.trunc(num(wanted)) : num(wanted)
  if (qty > most) return { qty: most, told: `订购数量最大为${most}` }
  if (qty < least) return { qty: least, told: few ?? `最小起订数${least}` }
  return { qty }
}
