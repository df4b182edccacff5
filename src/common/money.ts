import { storage } from '@/runtime/storage'
import { fixed, num, share } from './figures'
import { isGiven } from './text'

/** Amounts of money. Whatever comes in, an amount goes out. */

let read: string | undefined = ''
let shopDecimals = 2
/** With how many decimals the shop shows prices. Asked thousands of times on a long bill: parsed once for each stored text. */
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
/** The text of a price that others are reckoned from: it keeps its cents also where the shop shows none. */
export const toTheCent = (value: unknown) => fixed(value, Math.max(priceDecimals(), 2))
/** The text of an amount as it is entered, compared and sent: cents are owed and paid in every shop. */
export const inCents = (value: unknown) => fixed(value, 2)
/**
 * The same as a number: amounts are whole cents, so that they add up to their total. What goes back comes to as much as
 * it was sold for, half a cent included.
 */
export const cents = (value: number) => Math.sign(value) * Number(inCents(Math.abs(value))) || 0
/** Cut to whole cents and not rounded: 1.15 stays 1.15, though its binary neighbour lies below. */
export const cutToCents = (value: unknown) => Number(fixed(value, 2, Math.floor))
/** The same as it is shown: no price loses its last 0. */
export const yuanInCents = (value: unknown) => `¥${fixed(value, 2, Math.floor)}`

/** With its sign, behind a minus. */
export const signed = (amount: string | number) => String(amount).replace(/^-?/, '$&¥')
export const yuan = (value: unknown) => signed(money(value))
/** What goods cost isn't told to everybody. */
export const yuanIfTold = (value: unknown) => (isGiven(value) ? yuan(value) : '--')
/** The class that colours what there is more or less of than before. */
export const gainLook = (more: unknown) => (num(more) > 0 ? 'gain' : num(more) < 0 ? 'loss' : undefined)

/**
 * The price of a base unit that fills a line: such that the chosen unit costs what its field shows. Further decimals
 * would come to another amount than the one that is read there.
 */
export const readable = (price: unknown, mateqty = 1) => share(toTheCent(num(price) * mateqty), mateqty)

/**
 * A backend may keep prices to the cent: of a box at 100 it returns pieces at 8.33. Among the figures that were stored
 * beside such a price, one still tells the exact price; it is the one that gives the stored amounts.
 */
export function sharpen(stored: unknown, others: number[], explains: (price: number) => boolean) {
  const price = num(stored)
  // Half a cent may have been rounded either way.
  const isRounding = (other: number) => Math.abs(other - price) < 0.005001
  return explains(price) ? price : (others.find((other) => isRounding(other) && explains(other)) ?? price)
}
