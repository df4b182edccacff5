import { storage } from '@/runtime/storage'
import { fixed, num, share } from './figures'
import { isGiven } from './text'

/** Amounts of money. Values that aren't numbers count as 0. */

let read: string | undefined = ''
let shopDecimals = 2
/** How many decimals the shop shows. Long bills ask thousands of times: the setting is parsed only after a change. */
export function priceDecimals() {
  const text = storage.raw('systemList')
  if (text !== read) {
    read = text
    const setting = storage.get('systemList')?.SysPriceDecimalPlaces
    shopDecimals = setting ? Math.min(Math.max(Math.trunc(Number(setting)) || 0, 0), 4) : 2
  }
  return shopDecimals
}

/** The text of an amount as it is shown, with the shop's decimals. */
export const money = (value: unknown) => fixed(value, priceDecimals())
/** The text of a price from which others are calculated. It has at least two decimals, whatever the shop shows. */
export const toTheCent = (value: unknown) => fixed(value, Math.max(priceDecimals(), 2))
/** The text of an amount as it is entered, compared and sent: with two decimals, whatever the shop shows. */
export const inCents = (value: unknown) => fixed(value, 2)
/** The same as a number. Negative amounts round like positive ones, so that a return comes to as much as its sale. */
export const roundToCents = (value: number) => Math.sign(value) * Number(inCents(Math.abs(value))) || 0
/**
 * Cuts to whole cents, without rounding: so both malls make the sums of carts, offers and orders. 1.15 stays 1.15,
 * although its binary fraction is a little smaller.
 */
export const cutToCents = (value: unknown) => Number(fixed(value, 2, Math.floor))
/** The same as a text, with ¥ and two decimals. */
export const yuanCutToCents = (value: unknown) => `¥${fixed(value, 2, Math.floor)}`

/** Adds ¥, after the minus if there is one. */
export const signed = (amount: string | number) => String(amount).replace(/^-?/, '$&¥')
export const yuan = (value: unknown) => signed(money(value))
/** "--" for an amount that the user may not see. */
export const yuanIfTold = (value: unknown) => (isGiven(value) ? yuan(value) : '--')
/** The CSS class that colours a difference. */
export const gainClass = (more: unknown) => (num(more) > 0 ? 'gain' : num(more) < 0 ? 'loss' : undefined)

/**
 * Rounds the price of a piece so that a unit of `mateqty` pieces has whole cents, as its field shows it. Otherwise the
 * line's amount would not fit the price that is shown.
 */
export const roundedPrice = (price: unknown, mateqty = 1) => share(toTheCent(num(price) * mateqty), mateqty)

/**
 * Gives the exact price for one that the backend has rounded: of a box of 12 at 100 it returns pieces at 8.33, or at
 * 8.3333. The exact price is one of the `others` stored beside it, the one that `explains` the stored amounts.
 */
export function exactPrice(stored: unknown, others: number[], explains: (price: number) => boolean) {
  const price = num(stored)
  const near = (most: number) => others.filter((other) => Math.abs(other - price) < most)
  // Rounding changes half of the last decimal at most. Four decimals explain the amount of one box, but 40 of them would
  // come to 3999.98: there, the other price comes first.
  return [...near(0.000051), price, ...near(0.005001)].find(explains) ?? price
}
