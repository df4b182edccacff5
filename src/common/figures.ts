import { num, priceDecimals, priceFormat, priceFormat2 } from '@/common/money'
import type { Figure } from '@/records/goods'

/**
 * Figures of goods lines. What a person typed is kept as it is; everything else follows from it with all its decimals,
 * and is rounded only where it is shown or added up.
 */

export { num }
/** Nothing leaves its field to the hint. */
export const typedFigure = (value: Figure | undefined) => (num(value) ? value : '')
/** Drops the tail that binary fractions leave. */
export const tidy = (value: number) => num(value.toPrecision(13))

/** What one of so many parts comes to, with all the decimals there are. */
export const share = (value: unknown, parts: number) => num((num(value) / parts).toPrecision(15))

/** The text of an amount as it is shown, with the shop's decimals. */
export const money = (value: unknown) => priceFormat(value)
/** The text of an amount as it is entered, compared and sent: cents are owed and paid in every shop. */
export const inCents = (value: unknown) => priceFormat2(value)
/**
 * The same as a number: amounts are whole cents, so that they add up to their total. What goes back comes to as much as
 * it was sold for, half a cent included.
 */
export const cents = (value: number) => Math.sign(value) * Number(inCents(Math.abs(value))) || 0
/**
 * The price of a base unit that fills a line: such that the chosen unit costs what its field shows. Further decimals
 * would come to another amount than the one that is read there.
 */
export const readable = (price: unknown, mateqty = 1) =>
  share(priceFormat(num(price) * mateqty, Math.max(priceDecimals(), 2)), mateqty)

export const sum = <Row>(rows: readonly Row[], of: (row: Row) => number) =>
  tidy(rows.reduce((total, row) => total + of(row), 0))

/**
 * A backend may keep prices to the cent: of a box at 100 it returns pieces at 8.33. Among the figures that were stored
 * beside such a price, one still tells the exact price; it is the one that gives the stored amounts.
 */
export function sharpen(stored: unknown, others: number[], explains: (price: number) => boolean) {
  const price = num(stored)
  const isRounding = (other: number) => Number.isFinite(other) && cents(other) === cents(price)
  return explains(price) ? price : (others.find((other) => isRounding(other) && explains(other)) ?? price)
}
