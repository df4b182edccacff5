import type { Figure } from '@/records/goods'

/**
 * Numbers as they are typed, stored and added up. Typed numbers are kept as they are. What is calculated from them
 * keeps all its decimals, and is rounded only when it becomes an amount.
 */

/** The number in a field or a record. 0 for anything that is none, never NaN. */
export function num(value: unknown) {
  const figure = Number(value)
  return Number.isFinite(figure) ? figure : 0
}
/** For a field: empty in place of 0, so that the placeholder shows. */
export const typedFigure = (value: Figure | undefined) => (num(value) ? value : '')
/** Removes the zeros that some backends add: 24.3600 becomes 24.36, and 20.0000 becomes 20. */
export const plainDecimals = (text: string) => (/^-?\d+\.\d\d+0$/.test(text) ? String(Number(text)) : text)
/** Removes the error of binary fractions, as in 0.1 + 0.2. The error is larger in differences such as 100.3 - 100.2. */
export function tidy(value: number) {
  const short = Number(value.toFixed(6))
  return Math.abs(short - value) < 1e-9 ? short || 0 : num(value.toPrecision(13))
}

/** Divides a value into so many parts, without rounding. */
export const share = (value: unknown, parts: number) => num((num(value) / parts).toPrecision(15))

export const sum = <Row>(rows: readonly Row[], of: (row: Row) => number) =>
  tidy(rows.reduce((total, row) => total + of(row), 0))

/** The number as a text with so many decimals. 1.005 becomes 1.01, although its binary fraction is a little smaller. */
export function fixed(value: unknown, decimals: number, round = Math.round) {
  const scaled = Number((num(value) * 10 ** decimals).toPrecision(14))
  return (round(scaled) / 10 ** decimals || 0).toFixed(decimals)
}
/** Without decimals. */
export const rounded = (value: unknown) => fixed(value, 0)
/** Without decimals, for goods in stock: half a piece isn't one that can be sold. */
export const roundedDown = (value: unknown) => fixed(value, 0, Math.floor)
