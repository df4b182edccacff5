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
