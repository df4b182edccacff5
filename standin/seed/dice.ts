/** Figures that look random and never change. */
export function dice(seed: number) {
  let state = seed
  const roll = (below: number) => {
    state = (Math.imul(state, 1_103_515_245) + 12_345) >>> 0
    return Math.floor((state / 2 ** 32) * below)
  }
  return { roll, of: <Value>(list: readonly Value[]) => list[roll(list.length)] as Value }
}
export const padded = (value: number, length: number) => String(value).padStart(length, '0')
/** Whole cents. Half a cent is one, also where its binary fraction lies a hair below, and for what goes back. */
export const cent = (value: number) =>
  (Math.sign(value) * Math.round(Number((Math.abs(value) * 100).toPrecision(14)))) / 100
/** Quantities may have decimals, and sums of them a tail. */
export const inAll = (...figures: number[]) => Number(figures.reduce((sum, figure) => sum + figure, 0).toFixed(6))
/** Puts so many things in another order. */
export const mixed = (place: number, count: number) => (place * 997) % count
