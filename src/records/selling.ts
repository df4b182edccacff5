/** A shelf of a seller in the marketplace. */
export interface Shelf {
  locationCode: string
  locationName: string
}
/** A bin on a shelf, by its layer and column. Both count from 1. */
export interface Bin {
  /** Undefined until it is saved. */
  id?: number | string
  locationCode?: string
  binLine: number
  binColumn: number
  binCode: string
  /** The same as `binCode`, sent for new bins. */
  code?: string
  name?: string
  /** How full it is, in percent. */
  usedRate?: number | string
  /** "-1": no longer used. */
  status?: number | string
  remarks?: string
}
/** A chosen bin: its code and its shelf. */
export interface ChosenBin {
  data: string
  locationCode: string
  locationText: string
}

/** A carrier of a seller. */
export interface Carrier {
  id?: number
  logistics: string
  isDefault: number | string
}
/** The parcel for an order. */
export interface Shipment {
  orderId: number | string
  /** Both are the carrier's name. */
  carryname: string
  carrycode: string
  carryinvoiceno: string
  linkman?: string
  phone?: string
  handphone?: string
  province?: string
  city?: string
  county?: string
  address?: string
  postcode: ''
  /** Addresses of its photos, joined by commas. */
  photo: string
  deliveryRemarks: string
  status: 1
}
