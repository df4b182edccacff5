import type { Figure } from './goods'

/** A car that goods fit. */
export interface FittingCar {
  id?: number
  brand: string
  model: string
  series: string
  year: string
}

/** Goods in the marketplace. */
export interface MarketItem {
  id: number | string
  /** 0 a draft, 1 on sale, 2 taken down, 3 under review. */
  status: number | string
  itemName: string
  /** The category, of the second level if there is one. */
  classifyCode: string
  classifyName: string
  parentClassifyCode?: string
  groupNo?: string
  userdefCode?: string
  salesQty?: Figure
  /** The bin in the seller's own warehouse. */
  bin?: string
  locationCode?: string
  location?: string
  /** Labels of `market/labels.ts`. */
  itemPlace?: string
  itemCondition?: string
  quality?: string
  price: Figure
  showPrice?: Figure
  /** Addresses, joined by commas. */
  photo?: string
  videoAddress?: string
  remarks?: string
  carBrand?: string
  carModel?: string
  carSeries?: string
  carYear?: string
  itemCarDTOList?: FittingCar[]
  /** The firm of the seller. "-1" for a person. */
  cid: string
  userId?: string
  shopName?: string
  userName?: string
  phone?: string
}

export interface MarketClass {
  classifyCode: string
  classifyName: string
  itemClassifyList?: MarketClass[]
}
