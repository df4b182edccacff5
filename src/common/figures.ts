import type { Figure } from '@/records/goods'

/**
 * Numbers as they are typed, stored and added up. What a person typed is kept as it is; everything else follows from it
 * with all its decimals, and is rounded only where it becomes an amount.
 */

/** A figure that was typed, stored as text or left empty; never NaN. */
export function num(value: unknown) {
  const figure = Number(value)
  return Number.isFinite(figure) ? figure : 0
}
/** Nothing leaves its field to the hint. */
export const typedFigure = (value: Figure | undefined) => (num(value) ? value : '')
/** Some backends write as many decimals as they keep: 24.3600 is shown as 24.36, and 20.0000 as 20. */
export const plainDecimals = (text: string) => (/^-?\d+\.\d\d+0$/.test(text) ? String(Number(text)) : text)
/** Drops the tail that binary fractions leave; it is long where little is left of much, as in 100.3 - 100.2. */
export function tidy(value: number) {
  const short = Number(value.toFixed(6))
  return Math.abs(short - value) < 1e-9 ? short || 0 : num(value.toPrecision(13))
}

/** What one of so many parts comes to, with all the decimals there are. */
export const share = (value: unknown, parts: number) => num((num(value) / parts).toPrecision(15))

export const sum = <Row>(rows: readonly Row[], of: (row: Row) => number) =>
  tidy(rows.reduce((total, row) => total + of(row), 0))

/** With so many decimals. Half of the last one rounds up, also where its binary fraction lies a hair below. */
export function fixed(value: unknown, decimals: number, round = Math.round) {
  const scaled = Number((num(value) * 10 ** decimals).toPrecision(14))
  return (round(scaled) / 10 ** decimals || 0).toFixed(decimals)
}
/** A count in whole pieces. */
export const rounded = (value: unknown) => fixed(value, 0)
