import type { Bill } from './bills'
import type { Figure, Goods } from './goods'
import type { Switch } from './session'

/** The stock of an item, in one bin or in the whole shop. */
export interface StockRow extends Goods {
  id?: number | string
  stockid?: string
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
