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
  /** The category, on the second level if it has one there. */
  classifyCode: string
  classifyName: string
  parentClassifyCode?: string
  groupNo?: string
  userdefCode?: string
  salesQty?: Figure
  /** Where they lie in the seller's own warehouse. */
  bin?: string
  locationCode?: string
  location?: string
  /** Labels as in `marketLabels`. */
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
  /** The seller's; "-1" for a person. */
  cid: string
  userId?: string
  shopName?: string
  userName?: string
  phone?: string
}

/** The labels of goods, as they are stored. 进口 stands twice, and the first one counts. */
export const marketLabels = {
  itemPlace: ['国产', '进口', '上海', '广州', '北京', '深圳', '德国', '美国', '日本', '英国', '进口', '其它'],
  itemCondition: ['全新', '几乎全新', '维修过', '可正常使用'],
  quality: ['原厂', '品牌', '配套', '拆车', '修复件'],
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
