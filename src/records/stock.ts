import type { Figure, Goods } from './goods'
import type { Switch } from './session'

/** What lies in one bin, or all that a shop has of an item. */
export interface StockRow extends Goods {
  id?: number | string
  stockid?: string
  itemmpiclist?: string[]
  hasimg?: Switch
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
  stockds?: { comnoname?: string; salesqty?: Figure; unit?: string; price?: Figure }[] | null
  indAppDTOS?: { suppliername?: string; docdate?: string; qty?: Figure; unit?: string; incost?: Figure }[] | null
  outdAppDTOS?:
    | {
        customername?: string
        suppliername?: string
        docdate?: string
        qty?: Figure
        unit?: string
        price?: Figure
        falseprice?: Figure
      }[]
    | null
}

declare module '@/routes' {
  interface Pages {
    /** The chosen vehicle is left in the store. */
    'pages/index/inquireEPC/cxchaxun/index/index2': { query: { type?: string; saixuan?: string } }
    'pages/inventory/details2/details': {
      /** With the code "0" the goods can be changed. */
      query: { i: StockRow; code: number | string }
    }
  }
}
