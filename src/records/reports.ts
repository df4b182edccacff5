import type { Figure } from './goods'

/** The goods in a row of a report. The backend computes all figures of reports. */
export interface ReportedGoods {
  itemname?: string
  itemcode?: string
  attribute1?: string
  attribute2?: string
  attribute3?: string
}

/** A line of a bill. */
export interface TradeLine extends ReportedGoods {
  poutcode?: string
  pincode?: string
  functioncode?: string
  docdate?: string
  customername?: string
  suppliername?: string
  qty?: Figure
  price?: Figure
  outpriceamount?: Figure
  /** The cost of one, and of all. */
  costprice?: Figure
  costpriceAll?: Figure
  grossMargin?: Figure
}

/** The totals of a bill. */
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
  /** The margin in percent of the sales, with "%". */
  profit?: string
}

/** The totals of an item, a person, a party, a shop or a category. */
export interface TradeSum extends Pick<ReportedGoods, 'attribute1' | 'attribute2' | 'attribute3'> {
  name?: string
  /** Of the item or the shop. */
  code?: string
  /** The number of bills. */
  singular?: Figure
  qty?: Figure
  salesAmount?: Figure
  costPrice?: Figure
  grossMargin?: Figure
  profit?: string
  balanceamount?: Figure
  /** The share in the total of the report, with "%". */
  salesProfit?: string
  costProfit?: string
}

/** The totals of a report. */
export interface TradeTotals
  extends Pick<TradeSum, 'singular' | 'qty' | 'salesAmount' | 'costPrice' | 'grossMargin' | 'profit'>,
    Pick<TradeBill, 'totalpriceamount' | 'discountamount' | 'receivableamount' | 'balanceamount'> {}

/** A change of prices. */
export interface PriceChange extends ReportedGoods {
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

/** Goods that were moved to another warehouse or bin. */
export interface StockMove extends ReportedGoods {
  pmovestockcode?: string
  docdate?: string
  approvername?: string
  Qty?: Figure
  fromlocation?: string
  ToLocation?: string
  frombin?: string
  ToBin?: string
}

/** Goods that came in or went out, and the stock after it. */
export interface StockLog extends ReportedGoods {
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

/** The counted stock of an item, a warehouse or a shop, and the stock in the books. */
export interface CountedStock extends ReportedGoods {
  pprofitlosscode?: string
  docdate?: string
  approvername?: string
  /** 1: more than in the books. 3, only for totals: as many. */
  type?: Figure
  /** The warehouse or shop, in totals. */
  name?: string
  location?: string
  bin?: string
  stockqty?: Figure
  actualqty?: Figure
  qty?: Figure
  costpriceAll?: Figure
}

/** The total surplus or loss. */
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

/** A named part of a total. */
export interface Statistic {
  statisticsName?: string
  statisticsAmount?: Figure
}
/** A shop's figures for some days. */
export interface DailyReport {
  receiptAmount?: Figure
  /** By payment method, and by purpose. */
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

// ---- commissions of staff ----

/** A member of staff in a shop and a month. */
interface Earner {
  comno?: string
  userCode?: string
  userName?: string
  /** "0": looks after customers. All others repair. */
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
/** The commission under one scheme. */
export interface SchemeSum extends StaffMonth {
  commissionName?: string
  commissionSetType?: Figure
  /** Empty: all kinds of business. */
  commissionServiceType?: string
}
/** The commission for one kind of business, with the terms of the scheme. */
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

/** The commission of a member of staff in a month or on a day, and the part that is paid out. */
export interface StaffEarnings {
  userName?: string
  originalDeduct?: Figure
  royaltyCoefficient?: Figure
  totalDeduct?: Figure
}
/** The total of all staff, and its parts. */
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
  /** The amount of which `number` is a percentage. 3: `number` is the commission itself. */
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
