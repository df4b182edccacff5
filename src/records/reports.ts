import type { Paged } from '@/api'
import type { Reply, Rows } from '@/api/request'
import type { Figure } from './goods'

/** What reports say of bills, goods and money. Every figure is computed by the backend. */

interface Goods {
  itemname?: string
  itemcode?: string
  attribute1?: string
  attribute2?: string
  attribute3?: string
}

/** A line of a bill. */
export interface TradeLine extends Goods {
  poutcode?: string
  pincode?: string
  functioncode?: string
  docdate?: string
  customername?: string
  suppliername?: string
  qty?: Figure
  price?: Figure
  outpriceamount?: Figure
  /** What one costs, and all of them. */
  costprice?: Figure
  costpriceAll?: Figure
  grossMargin?: Figure
}

/** What a bill comes to. */
export interface TradeBill
  extends Pick<TradeLine, 'poutcode' | 'pincode' | 'functioncode' | 'docdate' | 'customername' | 'suppliername'> {
  acctype?: string
  salesmanname?: string
  totalqty?: Figure
  totalpriceamount?: Figure
  discountamount?: Figure
  receivableamount?: Figure
  balanceamount?: Figure
  totalcostamount?: Figure
  grossMargin?: Figure
  /** The margin as a part of the sales, with its "%". */
  profit?: string
}

/** What the lines of an item, a person, a party, a shop or a category come to. */
export interface TradeSum extends Pick<Goods, 'attribute1' | 'attribute2' | 'attribute3'> {
  name?: string
  /** Of the item or the shop. */
  code?: string
  /** How many bills. */
  singular?: Figure
  qty?: Figure
  salesAmount?: Figure
  costPrice?: Figure
  grossMargin?: Figure
  profit?: string
  balanceamount?: Figure
  /** A part of all, with its "%". */
  salesProfit?: string
  costProfit?: string
}

/** What all of it comes to. */
export interface TradeTotals
  extends Pick<TradeSum, 'singular' | 'qty' | 'salesAmount' | 'costPrice' | 'grossMargin' | 'profit'>,
    Pick<TradeBill, 'totalpriceamount' | 'discountamount' | 'receivableamount' | 'balanceamount'> {}

/** A price that was changed: what it was, and what it is from then on. */
export interface PriceChange extends Goods {
  ppriceadjustcode?: string
  docdate?: string
  approvername?: string
  oldprice?: Figure
  newprice?: Figure
  oldtradeprice?: Figure
  newtradeprice?: Figure
  oldrefprice3?: Figure
  newrefprice3?: Figure
  oldtransferprice?: Figure
  newtransferprice?: Figure
}

/** Goods that went from one place to another. */
export interface StockMove extends Goods {
  pmovestockcode?: string
  docdate?: string
  approvername?: string
  Qty?: Figure
  fromlocation?: string
  ToLocation?: string
  frombin?: string
  ToBin?: string
}

/** Goods that came or went, and what was there afterwards. */
export interface StockLog extends Goods {
  billcode?: string
  functioncode?: string
  logdate?: string
  operatorname?: string
  inqty?: Figure
  outqty?: Figure
  stockqty?: Figure
  price?: Figure
  priceamount?: Figure
  costprice?: Figure
  incostamount?: Figure
}

/** What was counted of an item, or in a warehouse or shop, beside what the books say. */
export interface CountedStock extends Goods {
  pprofitlosscode?: string
  docdate?: string
  approvername?: string
  /** 1 more than in the books, 3 in a sum just as many. */
  type?: Figure
  /** Of the warehouse or shop that is summed up. */
  name?: string
  location?: string
  bin?: string
  stockqty?: Figure
  actualqty?: Figure
  qty?: Figure
  costpriceAll?: Figure
}

/** What was found or is missing in all. */
interface Difference {
  amount?: Figure
  num?: Figure
  variety?: Figure
}
export interface DifferenceTotals {
  Profit?: Difference[]
  Loss?: Difference[]
}

export interface CountTotals {
  totalstockquantity?: Figure
  totalactualquantity?: Figure
  totalquantity?: Figure
  totalprofitamount?: Figure
}

/** A part of a sum, by its name. */
export interface Statistic {
  statisticsName?: string
  statisticsAmount?: Figure
}
/** A shop's business in some days. */
export interface DailyReport {
  receiptAmount?: Figure
  /** By payment method, and by what the money was for. */
  receiptAmountItem?: Statistic[]
  collectionType?: Statistic[]
  incomeAmount?: Figure
  incomeAmountItem?: (Statistic | undefined)[]
  paymentAmount?: Figure
  paymentAmountItem?: Statistic[]
  partsCostAmount?: Figure
  partsItem?: Statistic[]
  /** Vehicles that are being repaired. */
  repairCount?: Figure
  totalInCount?: Figure
  oilCardInCount?: Figure
  customerInCount?: Figure
  customerAddCount?: Figure
  customerLoseCount?: Figure
  dormantCustomerCount?: Figure
  addOilCardCount?: Figure
  noRenewCardCount?: Figure
  validOilCardCount?: Figure
  /** Begins with the day of the report. */
  statisticsData?: string
}

// ---- what members of staff earn ----

/** Somebody in a shop and a month. */
interface Earner {
  comno?: string
  userCode?: string
  userName?: string
  /** "0" looks after customers; everybody else repairs. */
  userRole?: Figure
  yearNum?: Figure
  monthNum?: Figure
  yearNumMonthNum?: string
}
export interface StaffMonth extends Earner {
  year?: Figure
  month?: Figure
  /** What the commission is computed from. */
  originalAmount?: Figure
  commissionAmount?: Figure
}
/** What somebody earned under one scheme. */
export interface SchemeSum extends StaffMonth {
  commissionName?: string
  commissionSetType?: Figure
  /** Without one it holds for all. */
  commissionServiceType?: string
}
/** The same for one kind of business, with the scheme's terms. */
export interface SchemeLine extends Earner {
  commissionName?: string
  classify?: string
  commissionSetType?: Figure
  commissionServiceType?: string
  commissionType?: Figure
  commissionMinAmount?: Figure
  reportAmount?: Figure
  levelRate?: Figure
}
export interface Worksheet extends Earner {
  worksheetCode?: string
  serviceName?: string
  serviceCode?: string
  serviceType?: string
  registerNo?: string
  status?: Figure
  costAmount?: Figure
  reportAmount?: Figure
  recmoneyDate?: string
}

/** What somebody earned in a month or on a day, and what is paid out of it. */
export interface StaffEarnings {
  userName?: string
  originalDeduct?: Figure
  royaltyCoefficient?: Figure
  totalDeduct?: Figure
}
/** The same for all, and for each way to earn. */
export interface EarningTotals extends StaffEarnings {
  saleDeduct?: Figure
  mainworkerDeduct?: Figure
  recpersonDeduct?: Figure
  relasalesDeduct?: Figure
  mamberDeduct?: Figure
  valuecardDeduct?: Figure
}
export interface EarningLine {
  billcode?: string
  name?: string
  rectyped?: string
  registerno?: string
  /** What `number` is a percentage of; with 3 it is the commission itself. */
  amountType?: Figure
  number?: Figure
  discountedAmount?: Figure
  amount?: Figure
  profit?: Figure
  commissionAmount?: Figure
}
/** A month, or one of its days. */
export interface EarningDays {
  year: number
  month: number
  dayNum: number | ''
}

declare module '@/api/request' {
  interface Replies {
    statementAppSaledetail: Rows<TradeLine>
    purchaseAppPurchaseDetail: Rows<TradeLine>
    statementAppPoutcodeCollect: Rows<TradeBill>
    purchaseAppPincodeCollect: Rows<TradeBill>
    statementAppItemdetail: Rows<TradeSum>
    statementAppSalesmanCollect: Rows<TradeSum>
    statementAppOperatorCollect: Rows<TradeSum>
    statementAppCustomerCollect: Rows<TradeSum>
    statementAppComnoCollect: Rows<TradeSum>
    statementAppselectclassifyDetail: Rows<TradeSum>
    purchaseAppItemDetail: Rows<TradeSum>
    purchaseAppBuyerCollect: Rows<TradeSum>
    purchaseAppOperatorCollect: Rows<TradeSum>
    purchaseAppSupplierDetail: Rows<TradeSum>
    purchaseAppComnoDetail: Rows<TradeSum>
    purchaseAppclassifyDetail: Rows<TradeSum>
    statementAppDetailCollect: Reply<TradeTotals | null>
    statementAppCollect: Reply<TradeTotals | null>
    purchaseAppDetailCollect: Reply<TradeTotals | null>
    purchaseAppCollect: Reply<TradeTotals | null>

    selectPricead: Rows<PriceChange>
    movingAnalysis: Rows<StockMove>
    pinoutlogApinoutlog: Rows<StockLog>
    chackStockmDetail: Reply<Paged<CountedStock> | null, CountTotals>
    profitDetail: Rows<CountedStock>
    itemCollet: Rows<CountedStock>
    locationCollet: Rows<CountedStock>
    comnoCollet: Rows<CountedStock>
    totalCollect: Reply<DifferenceTotals | null>
    dailyReport: Reply<DailyReport | null>

    commissionUserPage: Rows<StaffMonth>
    getCommissionUserDetailList: Reply<SchemeSum[] | null>
    pageRelasalesClassifyMonth: Rows<SchemeLine>
    pageMainworkClassifyMonth: Rows<SchemeLine>
    pageCommissionServiceRelasales: Rows<Worksheet>
    pageCommissionServiceMainwork: Rows<Worksheet>
    perfCollectPage: Rows<StaffEarnings>
    perfCollectTotal: Reply<EarningTotals | null>
    perfCollectPerfDetailFix: Rows<EarningLine>
    perfCollectPerfDetailVip: Rows<EarningLine>
  }
}

declare module '@/routes' {
  interface Pages {
    /** Any text with a day in it. */
    'pages/daily/daily': { query: { date?: string } }
    'pages/results/results1': { query: { content?: SchemeSum } }
    'pages/results/results2': { query: { content?: SchemeSum } }
    'pages/results/results3': { query: { content: SchemeLine; itemType: 1 | 2 } }
    /** With `type` 1 the user's own earnings, otherwise those of `name`. `current` is the place of the tab. */
    'pages/results/staff2': {
      query: { type: number; name?: string; current?: number; dataTime?: EarningDays & { comno?: string } }
    }
    'pages/results/staff2Item1': {
      query: {
        type: number
        current: number
        dataTime: EarningDays
        screeningItem?: { comno?: string }
        userName: string
        commissionRole?: number
        moduleType?: number
      }
    }
  }
}
