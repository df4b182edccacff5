import type { Done, Reply, Rows } from '@/api/request'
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

declare module '@/api/request' {
  interface Replies {
    itemClassifyList: Reply<MarketClass[] | null>
    itemClassifyPage: Rows<MarketItem>
    shopapiItemId: Reply<MarketItem | null>
    shopapiitemGetDetail: Reply<MarketItem | null>
    shopapiitemGetItemPage: Rows<MarketItem>
    shopapiitemSave: Reply<MarketItem | null>
    shopapiitemUpdate: Reply<MarketItem | null>
    shopapiitemPutaway: Done
    shopapiitemDown: Done
    shopapItemCollectionAdd: Done
    shopapItemCollectionDel: Done
  }

  interface Requests
    extends Record<
        'shopapiItemId' | 'shopapiitemGetDetail' | 'shopapiitemPutaway' | 'shopapiitemDown',
        Pick<MarketItem, 'id'>
      >,
      Record<'shopapItemCollectionAdd' | 'shopapItemCollectionDel', { itemId: MarketItem['id'] }> {
    /** 1: the categories at the top. */
    itemClassifyList: { level: 1 }
  }
}
