import type { Done, Reply, Rows } from '@/api/request'
import type { FittingCar, MarketItem } from './market'

/** A shelf in the room where somebody keeps what he sells. */
export interface Shelf {
  locationCode: string
  locationName: string
}
/** One place on it, by its layer and column, both from 1. */
export interface Bin {
  /** Only what is stored has one. */
  id?: number | string
  locationCode?: string
  binLine: number
  binColumn: number
  binCode: string
  /** New ones say theirs twice. */
  code?: string
  name?: string
  /** In percent. */
  usedRate?: number | string
  /** "-1" when nothing is put there any more. */
  status?: number | string
  remarks?: string
}
/** A bin that was chosen: its code, and its shelf. */
export interface ChosenBin {
  data: string
  locationCode: string
  locationText: string
}

/** Who takes a seller's parcels. */
export interface Carrier {
  id?: number
  logistics: string
  isDefault: number | string
}
/** What is sent off for an order. */
export interface Shipment {
  orderId: number | string
  /** The carrier's name stands for its code, too. */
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
  /** Of the parcel, joined by commas. */
  photo: string
  deliveryRemarks: string
  status: 1
}

declare module '@/api/request' {
  interface Replies {
    itemLocationList: Reply<Shelf[] | null>
    itemBinList: Reply<Bin[] | null>
    userLogisticsPage: Rows<Carrier>
    shopapIitemCarGetByItemId: Reply<FittingCar[] | null>
    itemLocationSave: Done
    itemBinSaveBatch: Done
    itemBinUpdate: Done
    shopapIitemCarSave: Done
    shopapIitemCarDelete: Done
    shopapiuserTransportSave: Done
    userLogisticsSave: Done
    userLogisticsUpdate: Done
    userLogisticsDelete: Done
  }

  interface Requests {
    itemBinList: Pick<Shelf, 'locationCode'>
    itemBinSaveBatch: Shelf & { itemBinSaveDTOS: Bin[] }
    itemBinUpdate: Pick<Bin, 'id' | 'usedRate' | 'status' | 'remarks'>
    shopapIitemCarGetByItemId: { itemId: MarketItem['id'] }
    shopapIitemCarSave: (Omit<FittingCar, 'id'> & { itemId: MarketItem['id'] })[]
    shopapIitemCarDelete: { ids?: number }
    shopapiuserTransportSave: Shipment
    userLogisticsSave: Carrier
    userLogisticsUpdate: Carrier
  }
}
declare module '@/lists/records' {
  interface RecordKinds {
    marketItem: MarketItem
  }
}
declare module '@/routes' {
  interface Pages {
    /** "1": a tap chooses a bin. */
    'pages/order/entrepot': { query: { typeItem?: number }; answers: { entrepotCode: ChosenBin } }
    /** One's own goods by their `id`, or with `itemType` 1 the same as others offer under `idType`. */
    'pages/order/shelves': {
      query: {
        id?: number | string
        itemType?: number
        idType?: number | string
        classifyName?: string
        classifyCode?: string
      }
      answers: { backData: { res: Reply<MarketItem | null> } }
    }
    'pages/order/vehicle': { query: { id: number | string } }
    'pages/order/shipments': { query: { id: number | string } }
    'pages/mallMenu/expressAdd': { query: { content?: Carrier }; answers: { backData: object } }
  }
}
