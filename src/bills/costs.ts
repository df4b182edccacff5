import { isGiven } from '@/common/text'
import type { Bill } from '@/records/bills'
import type { Line, LineField } from '@/records/goods'
import type { BillDocument } from './documents/document'

/**
 * What goods cost is kept from some people: the backend leaves it out of what it tells them. Nothing is made of what
 * didn't come, and nothing of it is sent back, so that the backend keeps what it has.
 */

/** What a base unit costs, and all that follows from it. */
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
/** Goods that go to another shop are priced at what they cost. */
const knowsPrice = ({ price }: Line) => isGiven(price)

/** Whether a bill whose prices are costs can be added up here. */
export const knowsTotals = ({ lines, atCost }: BillDocument, rows: Line[]) =>
  !atCost || rows.every(lines === 'indList' ? knowsCost : knowsPrice)

const without = <R extends object>(record: R, fields: readonly string[]) =>
  fields.length
    ? (Object.fromEntries(Object.entries(record).filter(([field]) => !fields.includes(field))) as R)
    : record

/** The bill as it may be sent; `rows` are its goods as they stand on the page. */
export function withoutUnknown(sent: Bill, document: BillDocument, rows: Line[]): Bill {
  const { lines, totals } = document
  const unknownOf = (row: Line) => [...(knowsCost(row) ? [] : costFields), ...(knowsPrice(row) ? [] : priceFields)]
  return {
    ...without(sent, knowsTotals(document, rows) ? [] : Object.keys(totals?.(rows) ?? {})),
    [lines]: sent[lines]?.map((line, place) => without(line, unknownOf(rows[place] ?? line))),
  }
}
