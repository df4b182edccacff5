import type { Done, Reply, Rows } from '@/api/request'
import type { Switch } from './session'

/** A figure as it was typed or stored: a number, its text, or nothing yet. */
export type Figure = number | string | undefined

/** What the stock, the item list and the lines of a bill say about goods. */
export interface Goods {
  itemcode: string
  itemname?: string
  /** Specification, model, origin, brand and category. */
  attribute1?: string
  attribute2?: string
  attribute3?: string
  attribute4?: string
  attribute5?: string
  /** The category's code. */
  attributecode?: string
  quality?: string
  /** OE number. */
  groupno?: string
  userdefcode?: string
  detailsigncoverphoto?: string
  itemmpiclist?: string[]
  unit?: string
  /** The group of units that the goods come in; without one there is a single unit. */
  lotunitcode?: string
  /** Base units in the chosen unit. */
  mateqty?: Figure

  // Prices of a base unit: selling, wholesale, transfer and the tiers between them; on paper; bought at; worth.
  price?: Figure
  tradeprice?: Figure
  transferprice?: Figure
  refprice1?: Figure
  refprice2?: Figure
  refprice3?: Figure
  falseprice?: Figure
  incost?: Figure
  costprice?: Figure
  notaxcostprice?: Figure

  location?: string
  locationcode?: string
  /** Zone and bin, and the bin's place on a picker's way. */
  locationcounty?: string
  bin?: string
  deliverysort?: Figure
  comno?: string
  /** What lies there, and what of it can be sold. */
  stockqty?: Figure
  salesqty?: Figure
}

/**
 * A goods line of any bill. Prices stand twice: those of `Goods` for one base unit, `nowprice`, `nowincostamount2` and
 * `nowcostprice` for the unit that was chosen, which holds `mateqty` base units. Quantities likewise: `unittotalqty` in
 * the chosen unit, `qty` in base units.
 */
export interface Line extends Goods {
  id?: number | string
  indexid?: Figure
  orderid?: Figure
  unittotalqty?: Figure
  qty?: Figure
  nowprice?: Figure
  nowincostamount2?: Figure
  nowcostprice?: Figure
  nownotaxcostprice?: Figure
  /** What goods were sold at before their purchase price marked them up. */
  unmarked?: Pick<Goods, 'price' | 'transferprice' | 'tradeprice' | 'refprice3'>
  /** Percent off. */
  discountrate?: Figure
  amount?: Figure
  outpriceamount?: Figure
  incostamount2?: Figure
  costamount?: Figure
  notaxcostamount?: Figure
  /** Its share of the freight. */
  transferamountd?: Figure
  salesleader?: string
  /** How the goods are named on paper. */
  falseitemcode?: string
  falseitemname?: string
  falseattribute2?: string
  falseattribute3?: string

  // Goods that go back: the bill that they came with, and what they were traded at.
  poutcode?: string
  pincode?: string
  docdate?: string
  /** Base units that have gone back already, and those that still can. */
  returnqty?: Figure
  canreturnqty?: Figure
  sourceoutcode?: string
  sourceoutindexid?: Figure
  sourceoutorderid?: Figure
  sourceoutqty?: Figure
  sourceoutprice?: Figure
  sourceoutfalseprice?: Figure
  sourcepincode?: string
  sourceincode?: string
  sourceinindexid?: Figure
  sourceindocdate?: string
  sourceincostprice?: Figure
  sourceinnotaxcostprice?: Figure
}
export type LineField = keyof Line

/** Prices that the record of an item holds for a base unit. */
export interface ItemPrices {
  price?: Figure
  tradeprice?: Figure
  refprice3?: Figure
  prefprice1?: Figure
  prefprice2?: Figure
  costprice?: Figure
}
/** How a shop offers an item: not, within a time (1), or for good (2). */
export interface Shelf {
  comno: string
  upshelf: Switch | '2' | 2
  upshelfstartdate: string
  upshelfenddate: string
}

/**
 * The record of an item, as its form writes it: what `Goods` says in short stands here with "itemm" before it. The
 * backend's forms name further fields.
 */
export interface Item {
  itemmitemcode: string
  itemmitemname?: string
  itemmgroupno?: string
  itemmuserdefcode?: string
  itemmattribute5?: string
  itemmattributecode?: string
  /** 1: no longer traded. */
  itemmcancelis?: Switch
  itemmunit?: string
  /** 1: comes in several units, which a group holds. */
  itemmismultiunit?: Switch
  itemmlotunitname?: string
  itemmlotunitcode?: string
  /** Base units in the unit, and the smallest unit. */
  itemmmateqty?: Figure
  itemmminunit?: string
  /** 1: one price for all shops. */
  itemmispriceuniform?: Switch
  itemmisspecification?: Switch
  detailsignmarketprice?: Figure
  specificationshop?: (ItemPrices & { type: 1; comno?: string; itemcode: string })[]
  putaway?: Shelf[]
  /** Says that the app has saved it. */
  appType?: 1
}

/** A kind of goods, three levels deep at most. */
export interface GoodsCategory {
  id: number | string
  attributecode: string
  attributetype: string
  label: string
  imgUrl?: string
  /** 1: its goods are offered in the shop. */
  shopsale: Switch
  level: number | string
  /** Name of the category above. */
  pname?: string
  children?: GoodsCategory[]
}

declare module '@/api/request' {
  interface Replies {
    AttributeTypeTree: Reply<GoodsCategory[] | null>
    attributetypeFindTreeZero: Reply<GoodsCategory[] | null>
    AttributeTypeSave: Done
    AttributeTypeUpdate: Done
    AttributeTypeDelete: Done
    AttributeTypeOnshelf: Done
    AttributeTypeOffshelf: Done
    goodsPage: Rows<Goods>
    itemmFindListNotIdItemm: Rows<Goods>
    /** With the place where it lies in the shop. */
    goodsItemm: Reply<(Item & { itemdlocation?: string; itemdbin?: string }) | null>
    goodsSave: Reply<Item | null>
    goodsUpdate: Reply<Item | null>
    /** Groups of units. */
    itemUnitsParentList: Reply<{ unitscode: string; unitsname: string }[] | null>
  }

  interface Requests {
    goodsItemm: Pick<Goods, 'itemcode'>
    goodsSave: Partial<Item>
    goodsUpdate: Partial<Item>
    itemUnitsParentList: { status: 0 }
  }
}

declare module '@/lists/records' {
  interface RecordKinds {
    goods: Goods
    stock: Goods
  }
}

declare module '@/routes' {
  interface Pages {
    'pages/index/goodsAttribute/addGoods/addGoods': {
      /** The goods to change, or what names them; without them new ones are added. */
      query: { i?: Goods; code?: string; comno?: string }
      /** The reply to the save. */
      answers: { backData: { res?: { data?: Goods } } }
    }
  }
}
