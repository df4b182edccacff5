import type { Figure, Line } from './goods'

export interface Part {
  oe?: string
  name: string
  model?: string
  placeOfOrigin?: string
  qty?: Figure
  salePrice?: Figure
}

/** A customer's enquiry for parts. Lists don't have all of its fields. */
export interface CustomerEnquiry {
  quotationxcode: string
  /** The quotation for it, once there is one. */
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
  /** Addresses of pictures, joined by ",", and of the picture of the vehicle number. */
  partpaths?: string
  vinpath?: string
  /** Address of the voice message. */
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

/** The quotation of the shop for an enquiry. Lines of returned goods have a `returntype`. */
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

/** A delivery for an enquiry, which both sides confirm. */
export interface Deal {
  id: number | string
  quotationxcode: string
  /** "1": the seller hasn't confirmed it yet. */
  sellerReconciled?: string
  cashierdate?: string
  comnoName?: string
  cmodel?: string
  parts?: { name: string; qty?: Figure }[]
}

/** A complaint about an order. */
export interface Complaint {
  complaintNo?: string
  /** The number and the kind of the order. */
  code: string
  functionCode: string
  /** 1: a customer complains, 2: the shop. */
  complaintSource: number | string
  /** "0": not handled yet. */
  complaintStatus?: string
  comno?: string
  comnoname?: string
  complaintAppeal?: string
  complaintReason?: string
  complaintRemarks?: string
  complaintDate?: string
  images?: string[]
  customerCode?: string
  customerName?: string
  handPhone?: string
  model?: string
  disposeWay?: string
  disposeResult?: string
  disposeRemarks?: string
}

/** A question of a rating. Each number of stars has a title, and labels to choose from, joined by "/". */
export type SchemeItem = { content: string } & Partial<
  Record<`${'title' | 'label'}Star${'One' | 'Two' | 'Three' | 'Four' | 'Five'}`, string>
>

/** One number of stars for a question. Each question has five of these rows, of which one is chosen. */
export interface RatingRow {
  functionCode?: string
  comno?: string
  content: string
  contentLevel?: string
  contentLevelScore: number | string
  /** 1: chosen. */
  contentLevelNum?: number | string
  /** The chosen labels. Rows that are not chosen have all their labels. */
  contentLabel?: string
}

/** A return visit, on which the shop asks a customer about an order, or a rating of an order. */
export interface ReturnVisit {
  id?: number | string
  /** The number and the kind of the order. */
  code: string
  functionCode?: string
  /** 1: rated by the buyer, 2: by the supplier. */
  typeSource?: number | string
  /** "0": not made yet. */
  isVisitOver?: string
  returnPlanDate?: string
  visitDate?: string
  visitor?: string
  registerNo?: string
  customerName?: string
  handPhone?: string
  recpersonName?: string
  rectype?: string
  settleDate?: string
  createdAt?: string
  model?: string
  comno?: string
  returnWay?: string
  /** 1: the customer was reached. */
  returnStatus?: number | string
  returnReason?: string
  remarks?: string
  images?: string[]
  visitdList?: RatingRow[]
  /** The score of all questions. */
  contentLevelScore?: Figure
}

/** The orders that came from enquiries in a month. */
export interface MonthSum {
  month: string
  count?: Figure
  totalAmount?: Figure
}
