import type { Reply, Rows } from '@/api/request'
import type { MemberCard } from '@/common/worksheet'
import type { Figure, Goods, Line } from './goods'
import type { PrintedBill } from './printing'
import type { Answer } from './relations'

/** What documents with goods lines have in common, and the fields in which they keep it. */
export interface Bill {
  id?: number | string
  /** Which document it is: P0401 a sale, P0201 a purchase, … */
  functioncode?: string
  /** 0 draft, 1 checked, 2 settled; some documents have more. */
  approval?: number | string
  docdate?: string
  comno?: string
  remarks?: string
  imagesList?: string[]
  /** Settled with its check. */
  automatic?: boolean
  operatorname?: string
  operatorcode?: string
  salesmanname?: string
  salesmancode?: string

  // Its number, and its goods.
  poutcode?: string
  pincode?: string
  pquotationcode?: string
  outdList?: Line[]
  indList?: Line[]
  detailList?: Line[]

  /** 1: the other shop has taken in what was sent there. */
  isreceived?: number | string

  // Whom it is for.
  customercode?: string
  customername?: string
  suppliercode?: string
  suppliername?: string
  /** The price field of the customer's tier. */
  partssalesprice?: string
  memberId?: string | number

  // How it is paid and invoiced.
  acctype?: string
  /** 1: owed. */
  isarrear?: number | string
  invoicetype?: string
  taxrate?: Figure

  // Where the goods go, and who carries them.
  deliverylinkman?: string
  deliveryhandphone?: string
  deliveryprovince?: string
  deliverycity?: string
  deliveryarea?: string
  deliveryaddress?: string
  carryname?: string
  carrycode?: string
  transport?: string
  receiver?: string
  receivername?: string
  receiverphone?: string
  receiverprovince?: string
  receivercity?: string
  receiverregion?: string
  receiveraddress?: string

  // Sums.
  totalqty?: Figure
  totalamount?: Figure
  totalsumamount?: Figure
  totalpriceamount?: Figure
  totaldiscountamount?: Figure
  totalfalsepriceamount?: Figure
  totalcostamount?: Figure
  totalincostamount?: Figure
  totalnotaxcostamount?: Figure
  receivableamount?: Figure
  payableamount?: Figure
  /** Off the bill as a whole, and freight. */
  discountamount?: Figure
  transferamount?: Figure
  /** What is taken from the money that the customer has paid in advance. */
  prereceiveamount?: Figure

  buyername?: string
  buyercode?: string
  returntype?: string
  /** Stands for the bill where a single picture is shown. */
  images?: string
  /** Where an order came from. */
  outtype?: string
  /** Warehouse tasks follow. */
  haswms?: number | string
  /** The vehicle that the goods are for. */
  cmodel?: string
  /** Quotations: the save checks it, too. */
  automaticaudit?: boolean
  ismtable?: 1
  /** The pictures once more. */
  partpaths?: string[]
}
export type BillField = keyof Bill

/** What goods were sold or bought at before. */
export interface Trade {
  customername?: string
  suppliername?: string
  price?: Figure
  incost?: Figure
  docdate: string
  qty: Figure
}

/** The pages of any document with goods. */
export interface EditorUse {
  /** A stored draft: `e` names it, `i` is the bill itself. A new one begins with what stands in `from`. */
  query: { e?: Bill; i?: Bill; from?: Bill }
}
export interface DetailUse {
  /** `e` names the bill, `i` is the bill itself. */
  query: { e?: Bill; i?: Bill }
}
/** A page for one step of a bill's life. */
interface StepUse {
  /** With what was typed on the page before comes `was`, the bill as it was read there. */
  query: { i?: Bill; was?: Bill }
  /** The reply, with the bill as it is then. */
  answers: { backData: { res?: { data?: Bill } } }
}
export interface ListUse {
  /** The state whose tab is open at first. */
  query: { type?: number | string }
}
/** What a goods picker hands to the bill. */
export interface Picked {
  selectedList: Line[]
  total: string
  /** Lines of the same goods become one. */
  typeItem?: boolean
}
/** Goods are picked in the shop that their bill belongs to. */
export interface GoodsQuery {
  comno: string | undefined
  code?: string
}
export interface PickerUse {
  query: GoodsQuery
  answers: { backData: Picked }
}
/** Goods are priced for the party of the bill, which knows some of them already. */
export interface SalesPickerUse {
  query: GoodsQuery & { customerCode?: string; itemcodeList?: string[]; userItem?: Bill }
  answers: { backData: Picked }
}
/** Goods that go back are picked from what was traded with a party, named by `i`. */
interface ReturnPickerUse {
  query: GoodsQuery & { i?: string }
  answers: { backData: Picked }
}

/** As it is stored now, and as its save or a step has left it. */
type Stored = Reply<Bill | null>
declare module '@/api/request' {
  interface Replies {
    outmPage: Rows<Bill>
    outmPageAllot: Rows<Bill>
    outmReturnPage: Rows<Bill>
    outmGetVoByFP: Stored
    outmSave: Stored
    outmUpdate: Stored
    outmCheckBill: Stored
    outmunCheckBill: Stored
    outmSettleBill: Stored
    outmunSettleBill: Stored
    outmCheckReturnBill: Stored
    outmUnCheckReturnBill: Stored
    outmSettleReturnBill: Stored
    outmUnSettleReturnBill: Stored
    inmPage: Rows<Bill>
    inmpageAllot: Rows<Bill>
    inmReturnPage: Rows<Bill>
    inmGetVoByFP: Stored
    inmSave: Stored
    inmUpdate: Stored
    inmCheckBill: Stored
    inmunCheckBill: Stored
    inmSettleBill: Stored
    inmunSettleBill: Stored
    inmSaveReturn: Stored
    inmUpdateReturn: Stored
    inmCheckReturnBill: Stored
    inmUncheckReturnBill: Stored
    inmSettleReturnBill: Stored
    inmUnSettleReturnBill: Stored
    quotationPage: Rows<Bill>
    quotation: Reply<(Bill & Answer) | null>
    quotationSave: Stored
    quotationUpdate: Stored
    quotationVerify: Stored
    quotationantiVerify: Stored

    /** Goods that can go back. */
    outdReturnPage: Rows<Line>
    inmIndpage: Rows<Line>
    outmItemoutstock: Rows<Trade>
    inmIteminstock: Rows<Trade>
    /** Of the customer. */
    outdGetLastPrice: Reply<{ customerlastshopprice?: Figure; customerlastfalseprice?: Figure } | null>
    /** In percent off. */
    memberQueryRate: Reply<Figure | null>
    /** Let off this month by whoever asks. */
    getUserPreferentialRecord: Reply<{ discountAmount?: Figure } | null>
    outmGetVoByFPPrint: Reply<PrintedBill | null>
    /** Tokens that open the bill for others. */
    shareTokenToken: Reply<string | null>
    appShareOrder: Reply<string | null>
  }

  /** Bills are saved, checked and settled whole, and taken back by their number. */
  interface Requests
    extends Record<
        | 'outmSave'
        | 'outmUpdate'
        | 'outmCheckBill'
        | 'outmSettleBill'
        | 'outmCheckReturnBill'
        | 'outmSettleReturnBill'
        | 'inmSave'
        | 'inmUpdate'
        | 'inmCheckBill'
        | 'inmSettleBill'
        | 'inmSaveReturn'
        | 'inmUpdateReturn'
        | 'inmCheckReturnBill'
        | 'inmSettleReturnBill'
        | 'quotationSave'
        | 'quotationUpdate',
        Bill
      >,
      Record<
        'outmunCheckBill' | 'outmunSettleBill' | 'outmUnCheckReturnBill' | 'outmUnSettleReturnBill',
        Pick<Bill, 'poutcode' | 'id'>
      >,
      Record<
        'inmunCheckBill' | 'inmunSettleBill' | 'inmUncheckReturnBill' | 'inmUnSettleReturnBill',
        Pick<Bill, 'pincode' | 'id'>
      > {
    outmGetVoByFP: Pick<Bill, 'poutcode' | 'functioncode'>
    outmGetVoByFPPrint: Pick<Bill, 'poutcode' | 'functioncode'>
    inmGetVoByFP: Pick<Bill, 'pincode' | 'functioncode'>
    quotation: Pick<Bill, 'pquotationcode' | 'functioncode'>
    quotationVerify: Pick<Bill, 'pquotationcode'>
    quotationantiVerify: Pick<Bill, 'pquotationcode' | 'id'>
    outmItemoutstock: Pick<Goods, 'itemcode'>
    inmIteminstock: Pick<Goods, 'itemcode'>
    outdGetLastPrice: { itemCode: string; customerCode: string }
    memberQueryRate: Pick<Goods, 'attributecode'> & Pick<Bill, 'memberId'>
    shareTokenToken: { billType: 'outm' | 'inm' | 'baojia'; billCode: string }
    /** 4 is a purchase. */
    appShareOrder: { orderSn: string; orderType: 4 }
  }
}

declare module '@/lists/records' {
  interface RecordKinds {
    outm: Bill
    inm: Bill
    quotation: Bill
  }
}

declare module '@/routes' {
  interface Pages {
    'pages/outbound/index/index': EditorUse
    'pages/outbound/checkStorage/checkStorage': DetailUse
    'pages/outbound/checkStorage/settle/settle': StepUse
    'pages/outbound/storageMsg/storageMsg': { query: { i?: Bill } }
    'pages/outbound/storageMsg/putCheck/putCheck': StepUse
    'pages/outbound/list/list': ListUse
    'pages/outbound/goodsList/goodsList': SalesPickerUse
    'pages/outbound/index/diaobo': EditorUse
    'pages/outbound/checkStorage/checkStorage1': DetailUse
    'pages/outbound/list/list1': ListUse
    'pages/outbound/goodsList/goodsList1': SalesPickerUse
    'pages/storage/index/index': EditorUse
    'pages/storage/checkStorage/checkStorage': DetailUse
    'pages/storage/checkStorage/settle/settle': StepUse
    'pages/storage/storageMsg/storageMsg': { query: { i?: Bill } }
    'pages/storage/storageMsg/putCheck/putCheck': {
      /** A repair worksheet opens it with "Service", and with the member's card for whom its goods are priced. */
      query: StepUse['query'] & { typeItem?: string; vitItem?: MemberCard }
      answers: StepUse['answers']
    }
    'pages/storage/list/list': ListUse
    'pages/storage/goodsList/goodsList': PickerUse
    'pages/storage/index/diaobo': EditorUse
    'pages/storage/checkStorage/checkStorage1': DetailUse
    'pages/storage/list/list1': ListUse
    'pages/capacity/offer/offer': EditorUse
    'pages/capacity/offer/details/details': DetailUse
    'pages/capacity/offer/goodsList/goodsList': PickerUse
    'pages/capacity/offer/check/check': { query: { i?: Bill } }
    'pages/capacity/outReturn/outReturn': EditorUse
    'pages/capacity/outReturn/close/close': DetailUse
    'pages/capacity/outReturn/check/check': StepUse
    'pages/capacity/outReturn/close/settle/settle': StepUse
    'pages/capacity/outReturn/goodsList/goodsList': ReturnPickerUse
    /** Opened by the page that checks it, it goes back there with `checks`. */
    'pages/capacity/return/return': EditorUse & { answers: { checks: Bill } }
    'pages/capacity/return/close/close': DetailUse
    'pages/capacity/return/goodsList/goodsList': ReturnPickerUse
    'pages/capacity/return/check/check': { query: { i?: Bill } }
    'pages/capacity/return/close/affirmClose/affirmClose': StepUse
  }
}
