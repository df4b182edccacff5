import type { Call } from './call.ts'
import { accounts } from './journals/accounts.ts'
import { cash } from './journals/cash.ts'
import type { Params } from './rows.ts'
import { cent } from './seed/dice.ts'

/** What bills over goods have in common. */

export const num = (value: unknown) => Number(value) || 0
export const sum = (lines: Params[], of: (line: Params) => number) =>
  cent(lines.reduce((total, line) => total + of(line), 0))

/** What the lines of a sale come to. */
export function salesTotals(lines: Params[]) {
  const totalsumamount = sum(lines, ({ price, qty }) => num(price) * num(qty))
  const totalpriceamount = sum(lines, ({ amount }) => num(amount))
  return {
    totalsumamount,
    totalpriceamount,
    totaldiscountamount: sum(lines, ({ price, qty, amount }) => num(price) * num(qty) - num(amount)),
    totalfalsepriceamount: sum(lines, ({ falseprice, qty }) => num(falseprice) * num(qty)),
    totalincostamount: sum(lines, ({ incost, qty }) => num(incost) * num(qty)),
    receivableamount: totalpriceamount,
    discountamount: 0,
    transferamount: 0,
  }
}

/** Payment, invoice and notes may still be settled with the bill; its goods may not. */
export const terms =
  'acctype isarrear invoicetype taxrate remarks imagesList salesmanname salesmancode buyername buyercode'.split(' ')

/** The money comes or goes at once, or is owed from now on. */
export function settle(call: Call, bill: Params, kind: 'receipt' | 'payment', amount: number) {
  if (Number(bill.isarrear) === 1) accounts.add(call, bill, { kind: 'debt', amount, debtcode: bill.docno })
  else cash.add(call, bill, { kind, acctype: bill.acctype, amount })
}
export function unsettle(call: Call, bill: Params) {
  accounts.reverse(call, bill)
  cash.reverse(call, bill)
}
