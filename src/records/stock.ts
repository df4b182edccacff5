import type { Done, Reply, Rows } from '@/api/request'
import type { Bill, DetailUse, EditorUse, GoodsQuery, ListUse, PickerUse, SalesPickerUse } from './bills'
import type { Figure, Goods, Line } from './goods'
import type { Switch } from './session'

/** The stock of an item, in one bin or in the whole shop. */
export interface StockRow extends Goods {
  id?: number | string
  stockid?: string
  itemmpiclist?: string[]
  hasimg?: Switch
  itemremarks?: string
  /** "0": not on sale in the shop's mall. */
  upshelf?: Switch
  /** Stock that can't be sold: reserved, sold but not delivered, and not put on its shelf yet. */
  reseqty?: Figure
  predeliqty?: Figure
  stayonshelfqty?: Figure
  prefprice1?: Figure
  prefprice2?: Figure
  prefprice3?: Figure
  lastindate?: string
  lastoutdate?: string
  /** Days in which the stock turns over, and days since the last sale. */
  turnoverDays?: Figure
  instockDays?: Figure
}

export interface StockTotals {
  stockqty?: Figure
  salesqty?: Figure
  reseqty?: Figure
  predeliqty?: Figure
  stayonshelfqty?: Figure
}

export interface Warehouse {
  location: string
  locationcode: string
}
export interface Bin {
  bin: string
  locationcounty?: string
  deliverysort?: string | number
}
export interface Unit {
  currentunit: string
  mateqty: number
}

/** The stock of an item in other shops, and its purchases and sales. */
export interface StockDetail {
  stockds?: { comnoname?: string; suppliername?: string; salesqty?: Figure; unit?: string; price?: Figure }[]
  indAppDTOS?: { suppliername?: string; docdate?: string; qty?: Figure; unit?: string; incost?: Figure }[]
  outdAppDTOS?: {
    customername?: string
    suppliername?: string
    docdate?: string
    qty?: Figure
    unit?: string
    price?: Figure
    falseprice?: Figure
  }[]
}

declare module '@/records/goods' {
  interface Line {
    // Changes of prices: the old and the new ones. The new price of the cloud warehouse is `prefprice3`.
    oldprefprice3?: Figure
    oldprice?: Figure
    oldtradeprice?: Figure
    oldrefprice3?: Figure
    oldtransferprice?: Figure
    newprice?: Figure
    newtradeprice?: Figure
    newrefprice3?: Figure
    newtransferprice?: Figure

    // Changes of costs: the old and the new ones, and the reason.
    oldcostprice?: Figure
    oldnotaxcostprice?: Figure
    actcostprice?: Figure
    actnotaxcostprice?: Figure
    profitlossreason?: string

    /** The counted quantity. `stockqty` is the one in the books, `qty` the difference. */
    actualqty?: Figure
    /** The stock in the books for each bin of the goods. Only while they are counted. */
    shelves?: Shelved[]

    // Moves: from where and to where. Some documents have the first in `location` and `bin`.
    fromlocation?: string
    fromlocationcode?: string
    frombin?: string
    tolocation?: string
    tolocationcode?: string
    tolocationcounty?: string
    tobin?: string
    /** The price in the cloud warehouse for a base unit, and for the chosen unit. */
    prefprice3?: Figure
    currentprefprice3?: Figure
  }
}
export type Shelved = Pick<Goods, 'location' | 'locationcode' | 'bin' | 'stockqty'>

declare module '@/records/bills' {
  interface Bill {
    approvername?: string

    ppriceadjustcode?: string
    priceadjustdList?: Line[]

    pcostlosscode?: string
    costlossdList?: Line[]
    /** The total rise and the total fall of costs. */
    totalprofitcostamount?: Figure
    totalprofitnotaxcostamount?: Figure
    totallosscostamount?: Figure
    totallossnotaxcostamount?: Figure

    pstockcheckcode?: string
    stockcheckdList?: Line[]
    /** The surplus and the loss, with their costs. */
    profitqty?: Figure
    profitcostprice?: Figure
    lossqty?: Figure
    losscostprice?: Figure

    pmovestockcode?: string
    movewareds?: Line[]
    /** 0 to the cloud warehouse, 1 back from it, 2 between warehouses, 3 between bins. */
    movetype?: number | string
    fromlocation?: string
    fromlocationcode?: string
    /** The bin from which goods are picked. Not stored. */
    frombin?: string
    tolocation?: string
    tolocationcode?: string
    totalqty?: Figure
  }
}

/** The reply to a read, a save or a step: the document as it is stored now. */
type Stored = Reply<Bill | null>
declare module '@/api/request' {
  interface Replies {
    stockcheckmPage: Rows<Bill>
    stockcheckm: Stored
    stockcheckmSave: Stored
    stockcheckmUpdate: Stored
    stockCheckAuditApp: Stored
    priceadjustmPage: Rows<Bill>
    priceadjustm: Stored
    priceadjustmSave: Stored
    priceadjustmUpdate: Stored
    priceAjustmentAudit: Stored
    costlossmPage: Rows<Bill>
    costlossm: Stored
    costlossmSave: Stored
    costlossmUpdate: Stored
    costlossmCostLossAudit: Stored
    movewaremPage: Rows<Bill>
    movewaremPage2: Rows<Bill>
    movewaremPage5: Rows<Bill>
    movewaremDetail2: Stored
    movewaremDetail5: Stored
    movewaremSave2: Stored
    movewaremUpdate2: Stored
    movewaremInUpdate: Stored
    movewaremOutcheck: Stored
    movewaremOutuncheck: Stored
    movewaremIncheck: Stored
    movewaremInuncheck: Stored
    movewaremInRefuse: Stored
    movewaremBincheck: Stored
    movewaremBinuncheck: Stored
    movewaremDelete2: Stored
    movestockAudit: Stored

    // Of the cloud warehouse.
    stockcheckmPage1: Rows<Bill>
    stockcheckm1: Stored
    stockcheckmSave1: Stored
    stockcheckmUpdate1: Stored
    stockCheckAudit1: Stored
    stockCheckBackAudit1: Stored
    stockCheckInvalid1: Stored
    priceadjustmPage1: Rows<Bill>
    priceadjustm1: Stored
    priceadjustmSave1: Stored
    priceadjustmUpdate1: Stored
    priceAjustmentAudit1: Stored
    priceAjustmentInvalid: Stored
    movewaremPage1: Rows<Bill>
    movewaremDetail: Stored
    movewaremSave: Stored
    movewaremSave1: Stored
    movewaremUpdate: Stored
    movewaremUpdate1: Stored
    movewaremDelete: Stored

    /** Stock by bin, and by shop. */
    pageStcokm: Rows<StockRow>
    warehousedPage: Rows<StockRow>
    warehousedPage1: Rows<StockRow>
    warehousedPageTj: Rows<StockRow>
    stockmPageSummary: Rows<StockRow>
    warehousemPage: Rows<StockRow>
    stockmInmoutmpage: Rows<StockRow>
    warehousemSum: Reply<StockTotals | null>
    stcokmDetail: Reply<StockDetail | null>
    stcokmUpdate: Done

    locationList: Reply<Warehouse[] | null>
    locationList1: Reply<Warehouse[] | null>
    locationList2: Reply<Warehouse[] | null>
    locationList4: Reply<Warehouse[] | null>
    findWarehouseQueryList: Reply<Warehouse[] | null>
    binPage: Rows<Bin>
    binPage1: Rows<Bin>
    binPage5: Rows<Bin>
    itemUnitsList: Reply<Unit[] | null>
  }

  /** Saves send the whole document. For a check its number is enough. */
  interface Requests
    extends Record<
      | 'stockcheckmSave'
      | 'stockcheckmUpdate'
      | 'stockcheckmSave1'
      | 'stockcheckmUpdate1'
      | 'priceadjustmSave'
      | 'priceadjustmUpdate'
      | 'priceadjustmSave1'
      | 'priceadjustmUpdate1'
      | 'costlossmSave'
      | 'costlossmUpdate'
      | 'movewaremSave'
      | 'movewaremUpdate'
      | 'movewaremSave1'
      | 'movewaremUpdate1'
      | 'movewaremSave2'
      | 'movewaremUpdate2'
      | 'movewaremInUpdate',
      Bill
    > {
    stockCheckAuditApp: Pick<Bill, 'pstockcheckcode' | 'remarks'>
    stockCheckAudit1: Pick<Bill, 'pstockcheckcode'>
    stockCheckBackAudit1: Pick<Bill, 'pstockcheckcode'>
    stockCheckInvalid1: Pick<Bill, 'pstockcheckcode'>
    priceAjustmentAudit: Pick<Bill, 'ppriceadjustcode' | 'remarks'>
    priceAjustmentAudit1: Pick<Bill, 'ppriceadjustcode'>
    priceAjustmentInvalid: Pick<Bill, 'ppriceadjustcode'>
    costlossmCostLossAudit: Pick<Bill, 'pcostlosscode' | 'remarks'>
    movewaremOutcheck: Pick<Bill, 'pmovestockcode' | 'remarks'>
    movewaremOutuncheck: Pick<Bill, 'pmovestockcode' | 'remarks'>
    movewaremBincheck: Pick<Bill, 'pmovestockcode' | 'remarks'>
    movewaremBinuncheck: Pick<Bill, 'pmovestockcode' | 'remarks'>
    movewaremDelete: Pick<Bill, 'pmovestockcode'>

    stcokmDetail: Pick<Goods, 'itemcode'>
    locationList1: { status: 0; iscloud?: 0 }
    locationList2: { status: 0 }
    locationList4: { status: 0; iscloud: 0 }
    /** `bin` narrows the list. */
    binPage: Pick<Warehouse, 'locationcode'> & { locationname?: string; bin?: string }
    binPage1: Pick<Warehouse, 'locationcode'> & { bin?: string }
    binPage5: Pick<Warehouse, 'locationcode'> & Pick<Bill, 'cid'>
    itemUnitsList: { unitscode: string }
  }
}

declare module '@/lists/records' {
  interface RecordKinds {
    priceadjustm: Bill
    costlossm: Bill
    stockcheckm: Bill
    movewarem: Bill
  }
}

/** The page on which a stored bill is checked. */
interface CheckUse {
  query: { i?: Bill }
}

declare module '@/routes' {
  interface Pages {
    'pages/capacity/moveInventory/moveInventory': EditorUse
    'pages/capacity/moveInventory/check/check': CheckUse
    'pages/capacity/moveInventory/details/details': DetailUse
    'pages/capacity/moveInventory/list/list': ListUse
    'pages/capacity/moveInventory/goodsList/goodsList': {
      /** The warehouse and bin from which goods are moved, and the warehouse proposed for them. */
      query: SalesPickerUse['query'] & {
        location?: string
        locationcode?: string
        bin?: string
        tolocation?: string
        tolocationcode?: string
      }
      answers: PickerUse['answers']
    }
    'pages/inventory/details2/details': {
      /** `code` "0": the goods can be changed. */
      query: { i: StockRow; code: number | string }
    }
    'pages/inventory/compile/compile': { query: { i?: StockRow }; answers: { backData: object } }
    'pages/capacity/adjustPrice/adjustPrice': EditorUse
    'pages/capacity/adjustPrice/check/check': CheckUse
    'pages/capacity/adjustPrice/details/details': DetailUse
    'pages/capacity/adjustPrice/list/list': ListUse
    'pages/capacity/adjustPrice/goodsList/goodsList': PickerUse
    'pages/capacity/profit/profit': EditorUse
    'pages/capacity/profit/save/save': CheckUse
    'pages/capacity/profit/details/details': DetailUse
    'pages/capacity/profit/list/list': ListUse
    'pages/capacity/profit/goodsList/goodsList': PickerUse
    'pages/capacity/checkInventory/checkInventory': EditorUse
    'pages/capacity/checkInventory/putCheck/putCheck': CheckUse
    'pages/capacity/checkInventory/details/details': DetailUse
    'pages/capacity/checkInventory/list/list': ListUse
    'pages/capacity/checkInventory/goodsList/goodsList': {
      /** The warehouse and bin that are counted, and the quantity scanned so far. */
      query: GoodsQuery & { locations?: string; locationcode?: string; bin?: string; count?: number }
      answers: PickerUse['answers']
    }
  }
}
