import { num } from '@/common/figures'
import { roundToCents } from '@/common/money'
import type { Line } from '@/records/goods'
import { countBase, rest } from './line'

/** What goods come to at their selling price: on sales, quotations, returns and transfers, and on moves. */

/** The amount of a line after its discount, in whole cents: the lines add up to their total. */
export const discountedAmount = (line: Line) => roundToCents(num(line.price) * num(line.qty) * rest(line))

export const setAmount = (line: Line, amount: Line['amount']) => Object.assign(line, { amount, outpriceamount: amount })

/** Called after a change of quantity or unit: the price of a base unit stays. */
export function setQuantity(line: Line) {
  countBase(line)
  setAmount(line, discountedAmount(line))
}
