import { isGiven } from '@/common/text'
import type { Bill } from '@/records/bills'
import type { Line, LineField } from '@/records/goods'
import type { BillDocument } from './documents/document'

/**
 * Users without the right to see costs get lines without them. Then nothing is worked out from costs, and none are
 * sent: the backend keeps those that it has.
 */

/** The cost of a base unit, and the fields that are worked out from it. */
export const costFields: readonly LineField[] = [
  'incost',
  'costprice',
  'notaxcostprice',
  'nowincostamount2',
  'nowcostprice',
  'nownotaxcostprice',
  'incostamount2',
  'costamount',
  'notaxcostamount',
  'transferamountd',
]
const priceFields: readonly LineField[] = ['price', 'nowprice', 'amount', 'outpriceamount']

export const knowsCost = ({ incost, costprice }: Line) => isGiven(incost) || isGiven(costprice)
/** For transfers, whose prices are costs. */
const knowsPrice = ({ price }: Line) => isGiven(price)

/** Whether the totals can be worked out: all lines have their prices, or those aren't costs. */
export const knowsTotals = ({ lines, atCost }: BillDocument, rows: Line[]) =>
  !atCost || rows.every(lines === 'indList' ? knowsCost : knowsPrice)

const without = <R extends object>(record: R, fields: readonly string[]) =>
  fields.length
    ? (Object.fromEntries(Object.entries(record).filter(([field]) => !fields.includes(field))) as R)
    : record

/** Removes the cost fields and totals that couldn't be worked out. `rows` are the lines as they are on the page. */
export function withoutUnknown(sent: Bill, definition: BillDocument, rows: Line[]): Bill {
  const { lines, totals } = definition
  const unknownOf = (row: Line) => [...(knowsCost(row) ? [] : costFields), ...(knowsPrice(row) ? [] : priceFields)]
  return {
    ...without(sent, knowsTotals(definition, rows) ? [] : Object.keys(totals?.(rows) ?? {})),
    [lines]: sent[lines]?.map((line, place) => without(line, unknownOf(rows[place] ?? line))),
  }
}
