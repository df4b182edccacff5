import type { Bill, DetailUse, EditorUse, GoodsQuery, ListUse, PickerUse, SalesPickerUse } from './bills'
import type { Figure, Goods } from './goods'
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

/** The page on which a stored bill is checked. */
export interface CheckUse {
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
