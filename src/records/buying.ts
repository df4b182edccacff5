import type { Done, Reply, Rows } from '@/api/request'
import type { Figure } from './goods'
import type { MarketItem } from './market'
import type { MallAddress } from './procurement'

/** Where orders and parts that were asked for go. */
export interface MarketAddress extends Omit<MallAddress, 'alias' | 'isDefault'> {
  /** The three names of the region in one. */
  region?: string
  isdefault: number | string
}

/** Goods in the cart. Its `id` is the line's, and `cid` the seller's. */
export interface MarketCartLine
  extends Pick<MarketItem, 'itemName' | 'itemPlace' | 'itemCondition' | 'quality' | 'price' | 'photo' | 'cid'> {
  id: number | string
  itemId: number | string
  addQty: Figure
  userId: string
  shopName?: string
  /** Of the goods, which may have been taken down meanwhile. */
  status?: number | string
}

/** Goods that are about to be ordered, at the price that the backend has counted. */
export interface CountedLine
  extends Pick<MarketItem, 'itemName' | 'itemPlace' | 'itemCondition' | 'quality' | 'price' | 'photo' | 'cid'> {
  itemId: number | string
  qty: Figure
  addQty?: Figure
  userId: string
  userName?: string
  shopName?: string
}
/** What a checkout shows: what the goods cost, and what is paid. */
export interface Counted {
  lines: CountedLine[]
  goodsTotal: unknown
  total: unknown
  address?: MarketAddress | null
}
interface Recount {
  orderRecountDTOS: CountedLine[]
  totalItemAmount: Figure
  totalAmount: Figure
  userAddress?: MarketAddress
}

/** Whom something goes to, as enquiries, offers and orders keep it. */
export interface Receiver {
  receiverId?: number
  receiverName?: string
  receiverPhone?: string
  receiverProvince?: string
  receiverCity?: string
  receiverRegion?: string
  receiverAddress?: string
}

/** An offer as its buyer orders it: what it proposes, and where that goes. */
export interface OrderedOffer extends Receiver {
  offerItemList: (Omit<CountedLine, 'cid' | 'userId' | 'userName' | 'shopName'> & {
    sellerUserName?: string
    sellerCid: string
    sellerComno?: string
    sumAmount?: Figure
  })[]
  totalAmount: Figure
  sellerUserId: string
  buyerCid?: string
  buyerComno?: string
  buyerUserId?: string
  operatorId?: string
}

export type MarketOrderLine = Pick<
  CountedLine,
  'itemName' | 'itemPlace' | 'itemCondition' | 'quality' | 'price' | 'photo' | 'qty'
> & { id?: number | string }

/** An order as lists have it, and with more to it on its own page. */
export interface MarketOrder extends Receiver {
  id: number | string
  /** 0 to be paid, 1 to be sent, 2 on its way, 3 received, 4 cancelled. */
  status: number | string
  shopName?: string
  sellerName?: string
  sellerPhone?: string
  buyerPhone?: string
  itemList?: MarketOrderLine[]
  totalQty?: Figure
  sumAmount: Figure

  sellerCid?: string
  sellerShopName?: string
  orderItems?: MarketOrderLine[]
  createdAt?: string
  updatedAt?: string
  /** "1" paid online; empty until it is paid. */
  payType?: number | string
  receivableAmount?: Figure
  /** Of its parcel, once it was sent. */
  carryname?: string
  carryinvoiceno?: string
}

declare module '@/api/request' {
  interface Replies {
    shopapItemCollectionList: Rows<MarketItem>
    shopapiuserOrderCartgetCarList: Reply<MarketCartLine[] | null>
    shopapiuserOmsOrderRecount: Reply<Recount | null>
    shopapiuserOmsOrderPage: Rows<MarketOrder>
    shopapiuserOmsOrderGetOrderDetail: Reply<MarketOrder | null>
    shopapiuseruserAddressList: Reply<MarketAddress[] | null>
    shopapiuserOmsOrderCreateOrder: Done
    shopapiuserOmsOrderUpdateOrder: Done
    shopapiuserOrderCartSave: Done
    shopapiuserOrderCartgetUpdate: Done
    shopapiuserOrderCartgetDelete: Done
    shopapiuserUserAddressSave: Done
    shopapiuserUserAddressUpdate: Done
    shopapiuseruserAddressDelete: Done
  }

  interface Requests
    extends Record<
      'shopapiuserOrderCartSave' | 'shopapiuserOrderCartgetUpdate',
      Pick<MarketCartLine, 'itemId' | 'addQty'> & { remarks: string }
    > {
    shopapiuserUserAddressSave: MarketAddress
    shopapiuserUserAddressUpdate: MarketAddress
    /** Of lines in the cart. */
    shopapiuserOrderCartgetDelete: MarketCartLine['id'][]
    shopapiuserOmsOrderRecount: { itemId: MarketItem['id']; qty: number }[]
    shopapiuserOmsOrderGetOrderDetail: { orderId: MarketOrder['id'] }
  }
}

declare module '@/lists/records' {
  interface RecordKinds {
    marketOrder: MarketOrder
  }
}

declare module '@/routes' {
  interface Pages {
    /** Offers of one part for the current car, for the cars of one brand, or for any. */
    'pages/mallMenu/details': { query: { id: number | string; name?: string; anyCar?: 1 } }
    'pages/mallMenu/goods': { query: { id: number | string } }
    'pages/mallMenu/video': { query: { url: string } }
    /** Orders goods, or with `type` 0 what an offer proposes. With `createType` 1 they come from the cart. */
    'pages/mallMenu/settlement': {
      query: {
        item: { itemId: number | string; qty: number }[]
        createType: 0 | 1
        type?: 0 | 1
        offerId?: number | string
        /** As it was known before the app was loaded again. */
        counted?: Counted
      }
    }
    'pages/mallMenu/pay': { query: { pick?: Figure; numbers?: string } }
    /** With `type` 6 nothing is chosen. */
    'pages/mallMenu/address': { query: { type?: number }; answers: { backData: { selectedList: MarketAddress } } }
    'pages/mallMenu/addSite': { query: { content?: MarketAddress }; answers: { backData: object } }
    /** `type` 1 what was bought, 2 what was sold; `current` is the tab. */
    'pages/order/order': { query: { type?: 1 | 2; current?: number } }
    'pages/order/details': { query: { id: number | string; typeUser: string } }
  }
}
