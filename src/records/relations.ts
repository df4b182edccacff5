import type { Done, Reply, Rows } from '@/api/request'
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

/** What the shop has delivered on an enquiry, and whether both sides agree on it. */
export interface Deal {
  id: number | string
  quotationxcode: string
  /** "1": not yet. */
  sellerReconciled?: string
  cashierdate?: string
  comnoName?: string
  cmodel?: string
  parts?: { name: string; qty?: Figure }[]
}

/** Somebody isn't content with an order. */
export interface Complaint {
  complaintNo?: string
  /** Number of the order, and what kind it is. */
  code: string
  functionCode: string
  /** 1: a customer complains, 2: the shop. */
  complaintSource: number | string
  /** "0" as long as nobody has seen to it. */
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

/** One thing that is rated, with the name of each number of stars and the words that go with it, "/" between them. */
export type SchemeItem = { content: string } & Partial<
  Record<`${'title' | 'label'}Star${'One' | 'Two' | 'Three' | 'Four' | 'Five'}`, string>
>

/** One number of stars for one thing: there are five of them for each, and one is chosen. */
export interface RatingRow {
  functionCode?: string
  comno?: string
  content: string
  contentLevel?: string
  contentLevelScore: number | string
  /** 1: this one. */
  contentLevelNum?: number | string
  /** The words that were picked; for the others all there are. */
  contentLabel?: string
}

/** The shop asks a customer how it was, or somebody rates an order. */
export interface ReturnVisit {
  id?: number | string
  /** Number of the order, and what kind it is. */
  code: string
  functionCode?: string
  /** 1: rated by the buyer, 2: by the supplier. */
  typeSource?: number | string
  /** "0": still to be made. */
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
  /** What all stars come to. */
  contentLevelScore?: Figure
}

/** How many orders came of enquiries in a month. */
export interface MonthSum {
  month: string
  count?: Figure
  totalAmount?: Figure
}

declare module '@/api/request' {
  interface Replies {
    quotationMonthPage: Rows<MonthSum>
    quotationReconciled: Done
    updateQuotationmStatus: Done
    visitmPage: Rows<ReturnVisit>
    visitmAppPageList: Rows<ReturnVisit>
    visitmSave: Done
    visitmNewly: Done
    complaintPage: Rows<Complaint>
    complaintSave: Done
    complaintDispose: Done
    schemeGetList: Reply<SchemeItem[] | null>
    visitmGetDetail: Reply<ReturnVisit | null>
    visitmSelectOne: Reply<ReturnVisit | null>
    quotationReconciledPage: Rows<Deal>
    complaintSelectOne: Reply<Complaint | null>
    inquiryPage: Rows<Enquiry>
    inquiryDetail: Reply<Enquiry | null>
  }

  interface Requests {
    inquiryDetail: { code: string }
    quotationReconciledPage: Pick<Deal, 'quotationxcode'>
    quotationReconciled: Pick<Deal, 'id'>
    /** With pictures. */
    updateQuotationmStatus: Pick<Answer, 'pquotationcode' | 'remarks'> & { partpaths: string[] }
    visitmGetDetail: Pick<ReturnVisit, 'id'>
    visitmSelectOne: Pick<ReturnVisit, 'code' | 'functionCode' | 'typeSource'>
    complaintSelectOne: Pick<Complaint, 'code' | 'functionCode' | 'complaintSource'>
  }
}

declare module '@/lists/records' {
  interface RecordKinds {
    returnedGoods: Enquiry
    complaint: Complaint
    visit: ReturnVisit
  }
}

declare module '@/routes' {
  interface Pages {
    'pages/capacity/enquiry/details/details': {
      query: { e: string; pquotationcode?: string; status: number | string }
    }
    'pages/capacity/enquiry/returnDetails': {
      query: { e: string; pquotationcode?: string; status?: number | string; typeIndex?: '1' | '2' }
    }
    'pages/capacity/enquiry/complaint': { query: { content: Enquiry } }
    /** With `type` "0" those of the days from `start` to `end`, whoever complains. */
    'pages/capacity/enquiry/complainList': { query: { type?: string; start?: string; end?: string } }
    'pages/capacity/enquiry/complainDetails': { query: { content: Complaint; complaintSource: number } }
    /** An order that is to be rated, or a rating. */
    'pages/capacity/enquiry/evaluate': { query: { content: Enquiry | ReturnVisit; typeSource?: string } }
    /** The days that are shown at first: "0" to "2" today, this week or month, "workbench" all that are overdue. */
    'pages/access/access': { query: { type?: string; start?: string; end?: string } }
    'pages/access/add': { query: { content: ReturnVisit } }
  }
}
