import type { Done, Reply, Rows } from '@/api/request'
import type { Bill, DetailUse, EditorUse, GoodsQuery, ListUse, PickerUse, SalesPickerUse } from './bills'
import type { Figure, Goods, Line } from './goods'
import type { Switch } from './session'

/** What lies in one bin, or all that a shop has of an item. */
export interface StockRow extends Goods {
  id?: number | string
  stockid?: string
  itemmpiclist?: string[]
  hasimg?: Switch
  itemremarks?: string
  /** "0": not offered in the shop's mall. */
  upshelf?: Switch
  /** Beside what can be sold: put back for somebody, sold and not gone yet, come and not on its shelf yet. */
  reseqty?: Figure
  predeliqty?: Figure
  stayonshelfqty?: Figure
  prefprice1?: Figure
  prefprice2?: Figure
  prefprice3?: Figure
  lastindate?: string
  lastoutdate?: string
  /** Days that it takes to turn over, and days since something left. */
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

/** Where goods can lie, and what they come in. */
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

/** Where goods came from and went, and what other shops have of them. */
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
    // Prices that change: before, and from now on. The new one of the cloud is `prefprice3`.
    oldprefprice3?: Figure
    oldprice?: Figure
    oldtradeprice?: Figure
    oldrefprice3?: Figure
    oldtransferprice?: Figure
    newprice?: Figure
    newtradeprice?: Figure
    newrefprice3?: Figure
    newtransferprice?: Figure

    // What goods are worth: before, from now on, and why.
    oldcostprice?: Figure
    oldnotaxcostprice?: Figure
    actcostprice?: Figure
    actnotaxcostprice?: Figure
    profitlossreason?: string

    /** What was counted; `stockqty` is what the books say, and `qty` the difference. */
    actualqty?: Figure
    /** What the books say of each place where the goods lie. Only while they are counted. */
    shelves?: Shelved[]

    // Where goods go, and where they come from if that isn't `location` and `bin`.
    fromlocation?: string
    fromlocationcode?: string
    frombin?: string
    tolocation?: string
    tolocationcode?: string
    tolocationcounty?: string
    tobin?: string
    /** The cloud warehouse's price of a base unit, and of the chosen unit. */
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
    /** What the goods are worth more, and less. */
    totalprofitcostamount?: Figure
    totalprofitnotaxcostamount?: Figure
    totallosscostamount?: Figure
    totallossnotaxcostamount?: Figure

    pstockcheckcode?: string
    stockcheckdList?: Line[]
    /** What was found, and what is missing, with their costs. */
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
    /** Where somebody stands who looks for goods to move; isn't kept. */
    frombin?: string
    tolocation?: string
    tolocationcode?: string
    totalqty?: Figure
  }
}

/** As it is stored now, and as its save or a step has left it. */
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

    /** Goods by the place where they lie, and all that a shop has of them. */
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

  /** Documents are saved whole, and checked by their number. */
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
    /** Alone, or narrowed to one. */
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
      /** Where goods are taken from, and where they go unless somebody chooses otherwise. */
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
      /** With the code "0" the goods can be changed. */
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
      /** Where is counted, and how many of them were scanned already. */
      query: GoodsQuery & { locations?: string; locationcode?: string; bin?: string; count?: number }
      answers: PickerUse['answers']
    }
  }
}
