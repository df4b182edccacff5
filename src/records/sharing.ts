import type { Reply } from '@/api/request'
import type { Bill } from './bills'

/** What a shared bill tells to whoever has its link: figures on paper, and no cost. */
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
  /** The seller. What the link says of it may be anybody's words. */
  comnoname?: string
  totalsumfalseamount?: number
  receivablefalseamount?: number
  payamount?: number
  /** What is taken off a quotation. */
  totalpayamount?: number
}
/** How links name a bill: by its share code, or by the token that shared it. */
export interface ShareKey {
  identification?: string
  token?: string
}
interface SharedUse {
  query: { content?: ShareKey & { comnoName?: string } }
}

declare module '@/api/request' {
  interface Replies {
    shareIdentification: Reply<SharedBill | null>
  }
}
declare module '@/routes' {
  interface Pages {
    'pages/H5/xiaoshou': SharedUse
    'pages/H5/baoJ': SharedUse
    'pages/H5/ruku': { query: ShareKey }
  }
}
