import type { Figure } from './goods'

/** Money that is owed, comes in and goes out. */

/** Accounts name their party by its side: customers owe the firm, the firm owes suppliers. */
interface AccountParty {
  customercode?: string
  customername?: string
  suppliercode?: string
  suppliername?: string
}

/** What a party owes in one shop. */
export interface AccountSum extends AccountParty {
  id: number | string
  comno: string
  /** All that was ever put on account, what was paid of it, and what is open here and in all shops. */
  occuramount?: Figure
  payamount?: Figure
  balanceamount?: Figure
  totalbalanceamount?: Figure
  allcomnobalanceamount?: Figure
  /** What is left of money paid in advance. */
  prereceiveamount?: Figure
  prepayamount?: Figure
  /** The most that may be owed, -1 without a limit, and the day of the month on which it is due. */
  arrearlimitamount?: Figure
  cyclepayday?: Figure
}

/** A bill that isn't paid in full; with a balance below zero it is a credit. */
export interface OpenBill extends AccountParty {
  id: number | string
  billcode?: string
  docdate?: string
  accountdate?: string
  accountpersonname?: string
  accountremarks?: string
  operationtype?: string
  acctype?: string
  arrearamount?: Figure
  arrearreceiveamount?: Figure
  arrearpayamount?: Figure
  arreardiscountamount?: Figure
  balanceamount?: Figure
  /** What is let off now. */
  discountamount?: Figure
}

/** How money changes hands. */
export interface PayMethod {
  name: string
  /** 1: it is owed. */
  isarrear?: Figure
  isotheracctype?: Figure
}

interface BillsUse {
  /** The party, and the shop that it owes in. */
  query: { customercode?: string; suppliercode?: string; con?: string }
}
interface SettleUse {
  /** The party and the bills to settle, joined by ","; `type` 1: opened from a single bill. */
  query: { customercode?: string; suppliercode?: string; ids: string; type?: 1 }
}

declare module '@/lists/records' {
  interface RecordKinds {
    receivable: AccountSum
    payable: AccountSum
  }
}

declare module '@/routes' {
  interface Pages {
    'pages/collection/list': BillsUse
    'pages/deposit/list': BillsUse
    'pages/collection/add': SettleUse
    'pages/deposit/add': SettleUse
  }
}
