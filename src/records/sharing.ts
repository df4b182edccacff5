import type { Bill } from './bills'

/** A bill that is shared by a link. It has the prices of printed bills, and no costs. */
export type SharedBill = Pick<
  Bill,
  | 'poutcode'
  | 'pincode'
  | 'pquotationcode'
  | 'docdate'
  | 'customername'
  | 'suppliername'
  | 'totalqty'
  | 'totalfalsepriceamount'
  | 'totalpriceamount'
  | 'discountamount'
  | 'transferamount'
  | 'payableamount'
  | 'acctype'
  | 'remarks'
  | 'outdList'
  | 'indList'
  | 'detailList'
  | 'deliverylinkman'
  | 'deliveryhandphone'
  | 'deliveryprovince'
  | 'deliverycity'
  | 'deliveryarea'
  | 'deliveryaddress'
  | 'carryname'
> & {
  /** The seller. Show this one, not the name in the link, which can be forged. */
  comnoname?: string
  totalsumfalseamount?: number
  receivablefalseamount?: number
  payamount?: number
  /** The discount on a quotation. */
  totalpayamount?: number
}
/** Identifies the bill in a link, by its share code or by a token. */
export interface ShareKey {
  identification?: string
  token?: string
}
export interface SharedUse {
  query: { content?: ShareKey & { comnoName?: string } }
}
