import { openJournal } from './journal.ts'

/** Money by payment method. What is given back of a receipt is a receipt below zero, and so with payments. */
interface Money {
  kind: 'receipt' | 'payment'
  acctype: string
  amount: number
  /** Number and function code of the bill that it pays, where that isn't the document itself. */
  debtcode?: string
  debtfunction?: string
}
export const cash = openJournal<Money>('cashlog', 'amount')
