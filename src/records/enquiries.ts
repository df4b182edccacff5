import type { Receiver } from './buying'
import type { Figure } from './goods'

/** A part of an enquiry. */
export interface AskedPart {
  id?: number
  name: string
  qty: Figure
  /** Its price on the page from which the enquiry was made. */
  salePrice?: Figure
}

/** A buyer asks the marketplace, or some of its suppliers, for parts. */
export interface Enquiry extends Receiver {
  id?: number | string
  /** 0 waits for offers, 1 has some, 2 cancelled by the buyer, 3 expired. */
  status: number | string
  userId?: string
  userName?: string
  /** The buyer's firm; "-1" for a person. */
  cid?: string
  updatedAt?: string
  vin: string
  model: string
  brand: string
  series: string
  year: string
  parts: AskedPart[]
  /** Labels, joined by commas, like the pictures and suppliers below. */
  qualityType: string
  partPaths: string
  remark: string
  /** Empty: all suppliers. */
  supplierId: string
  /** Their names. Not sent to the backend. */
  supplierText?: string
  /** The title of the invoice. Empty: no invoice. */
  taxPayerName?: string
  taxPayerIdentifier?: string
  taxType?: boolean
  invoiceType?: number | string
  invoiceDate?: string
  address?: string
  telephone?: string
  openBank?: string
  openAccount?: string
}

/** A supplier who can be asked. */
export interface MarketSupplier {
  id: number | string
  shopName: string
  /** "-1" for a person. */
  cid: string
  licenseAddress?: string
  manageBrand?: string
}

/** A line of an offer: goods that the seller has on sale. */
export interface OfferLine {
  id?: number | string
  offerId?: number | string
  itemId: number | string
  itemName: string
  itemPlace?: string
  itemCondition?: string
  quality?: string
  userdefCode?: string
  photo?: string
  price: Figure
  qty: Figure
  sumAmount?: Figure
}

/** A seller's answer to an enquiry. */
export interface Offer {
  id?: number | string
  inquiryId: number | string
  /** 0 written, 1 open, 2 checked, 3 ordered, 4 cancelled, 5 expired. */
  status: number | string
  offerItemList: OfferLine[]
  remark: string
  totalAmount?: Figure
  totalQty?: Figure
  model?: string
  sellerUserName?: string
}
