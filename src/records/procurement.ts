import type { Figure } from './goods'

/** A warehouse of the platform's suppliers. `classify` is the kind of goods that it sells. */
export interface Warehouse {
  companyId: string
  companyComno: string
  name: string
  classify: string
}
/** A branch of a supplier and its parent. Either may be missing. */
export interface WarehouseRow {
  companyComnoName?: string
  companyId: string
  companyComno: string
  itemClassify: string
  parentComnoName?: string
  parentCid: string
  parentComno: string
  parentClassify: string
}

/** A brand, or a series of one. */
export interface CarModel {
  id: number | string
  brand?: string
  brandImg?: string
  brandFirst?: string
  series?: string
  seriesImg?: string
  cmodel?: string
}

/** Goods that a warehouse sells. `cid` and `comno` are the firm and shop of the seller. */
export interface MallGoods {
  id: number | string
  itemcode: string
  itemname: string
  coverphoto?: string
  /** "1" for a package of several goods. */
  groupflag?: string | number
  procurePrice: Figure
  /** The most and the least that can be ordered. */
  platformQty?: Figure
  initialsale?: Figure
  groupno?: string
  unit?: string
  attribute2?: string
  companyName?: string
  companyComnoName?: string
  cid: string
  comno: string
}
/** Goods in a package. */
export type PackedGoods = Pick<MallGoods, 'id' | 'itemcode' | 'itemname' | 'unit' | 'cid' | 'comno'> & { qty?: Figure }

/** A line of the cart. `companyId` and `companyComno` are the firm and shop of the seller. */
export interface CartLine extends Omit<MallGoods, 'cid'> {
  companyId: string
  companyComno: string
  qty: Figure
}
/** A line of an order that is about to be placed. Without `id` it isn't from the cart. */
export interface OrderedGoods extends Partial<CartLine> {
  itemname: string
  procurePrice: Figure
  price?: Figure
  qty: Figure
}

export interface MallAddress {
  id?: number
  name: string
  phone: string
  province: string
  city: string
  county: string
  address: string
  /** The name of the shop there. */
  alias?: string
  isDefault: number | string
}

/** The details of the buyer for invoices. */
export interface InvoiceTitle {
  id?: number
  /** 0 an ordinary invoice, 1 a value-added tax invoice. */
  types: 0 | 1
  /** 0 a person, 1 a company. */
  taxType: 0 | 1
  name: string
  taxPayerIdentifier: string
  telephone: string
  address: string
  openBank: string
  openAccount: string
  updatedAt?: string
}

export interface MallOrder {
  id: number
  code: string
  /** 0 unpaid, 1 and 2 to be confirmed, 3 and 4 on its way, 5 received, -1 void. */
  status: number
  companyName: string
  companyComnoName: string
  companyId: string
  companyComno: string
  coverphoto?: string
  itemname: string
  price: Figure
  totalqty: Figure
  amount: Figure
  /** "1" to be paid offline. */
  cashiertype?: string
  carryname?: string
  carryinvoiceno?: string
  receivername?: string
  receiverphone?: string
  receiverprovince?: string
  receivercity?: string
  receiverregion?: string
  receiveraddress?: string
  /** "1" paid online; empty until it is paid. */
  payType?: string | number
  createdAt?: string
  updatedAt?: string
}
export type OrderedLine = Pick<MallOrder, 'coverphoto' | 'itemname' | 'price'> & { id?: number; qty: Figure }
