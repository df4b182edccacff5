import type { Paged } from '@/api'
import type { Reply } from '@/api/request'
import type { Figure, Line } from './goods'

/** What customers ask for and say, and what the firm makes of it. */

export interface Part {
  oe?: string
  name: string
  model?: string
  placeOfOrigin?: string
  qty?: Figure
  salePrice?: Figure
}

/** A customer asks for parts. Lists have no more than its head. */
export interface Enquiry {
  quotationxcode: string
  /** The quotation that answers it, once there is one. */
  pquotationcode?: string
  status: number | string
  createdate?: string
  customercode?: string
  customername?: string
  createsonname?: string
  phone?: string
  brand?: string
  cmodel?: string
  vin?: string
  totalpayamount?: Figure
  comno?: string
  functionCode?: string
  /** Addresses of pictures with "," between, and of the picture of the vehicle's number. */
  partpaths?: string
  vinpath?: string
  /** Address of what the customer said. */
  recording?: string
  parts?: Part[]
  qualitytype?: string
  /** "0": no invoice. */
  invoicetype?: string
  receiverprovince?: string
  receivercity?: string
  receiveraddress?: string
  remark?: string
}

/** What the shop has offered for an enquiry, and where goods came back, why. */
export interface Answer {
  pquotationcode: string
  prequirecode?: string
  docdate?: string
  receivername?: string
  receiverphone?: string
  cmodel?: string
  totalpayamount?: Figure
  remarks?: string
  imagesList?: string[]
  detailList?: (Line & { returntype?: string })[]
}

declare module '@/api/request' {
  interface Replies {
    inquiryPage: Reply<Paged<Enquiry> | null>
    inquiryDetail: Reply<Enquiry | null>
  }
}

declare module '@/routes' {
  interface Pages {
    'pages/capacity/enquiry/details/details': {
      query: { e: string; pquotationcode?: string; status: number | string }
    }
    'pages/capacity/enquiry/complaint': { query: { content: Enquiry } }
    'pages/capacity/enquiry/evaluate': { query: { content: Enquiry } }
  }
}
