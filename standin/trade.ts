import type { Call } from './call.ts'
import { accounts } from './journals/accounts.ts'
import { cash } from './journals/cash.ts'
import type { Params } from './rows.ts'
import { cent } from './seed/dice.ts'

/** What bills over goods have in common. */

export const num = (value: unknown) => Number(value) || 0
export const sum = (lines: Params[], of: (line: Params) => number) =>
  cent(lines.reduce((total, line) => total + of(line), 0))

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
