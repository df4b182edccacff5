import type { Rows } from '@/api/request'
import type { EditorUse, GoodsQuery, PickerUse } from './bills'
import type { StockRow } from './stock'

/** A customer who is a shop of the system himself, and the warehouse where the cloud keeps his stock. */
export interface CloudCustomer {
  customercode: string
  customername?: string
  customecomno?: string
  customecomnoname?: string
  customercid?: number | string
  location: string
  locationcode: string
}

declare module '@/api/request' {
  interface Replies {
    customermPageCloud: Rows<CloudCustomer>
  }
}

declare module '@/records/bills' {
  interface Bill {
    /** The cloud customer's own shop and company. */
    customecomno?: string
    customecomnoname?: string
    customercid?: number | string
    /** 1 marks what belongs to the cloud warehouse; counts say so in a field of their own. */
    iscloud?: number | string
    iscloudware?: number | string
    cid?: number | string
    shopCode?: string
    /** The warehouse that is counted or priced. */
    location?: string
    locationcode?: string
    outapprovername?: string
    outapprovercode?: string
    outapprovaldate?: string
    approvaldate?: string
    pprofitlosscode?: string
  }
}

/** A link names a bill by its number, and by its shop. */
interface CloudEditorUse {
  query: EditorUse['query'] & { pmovestockcode?: string; shopCode?: string }
}
/** The place of the tab that is open at first. */
interface CloudListUse {
  query: { typeIndex?: number | string }
}

/** The warehouse whose goods are counted or priced. */
interface CloudGoodsUse {
  query: GoodsQuery & { locationName?: string; locationcode?: string }
  answers: PickerUse['answers']
}

declare module '@/routes' {
  interface Pages {
    'pages/wmsbuhuo/wmsbuhuo': CloudEditorUse
    'pages/wmsbuhuo/list': CloudListUse
    'pages/wmsbuhuo/goods': {
      query: GoodsQuery & { fromlocation?: string; tolocation?: string; tolocationcode?: string }
      answers: PickerUse['answers']
    }
    'pages/wmskucun/details': { query: { i: StockRow; code: number | string } }
    'pages/wmsyikuruku/wmsyikuruku': CloudListUse
    'pages/wmsyikuruku/add': EditorUse
    'pages/wmspandian/wmspandian': { query: EditorUse['query'] & { pstockcheckcode?: string } }
    'pages/wmspandian/list': CloudListUse
    'pages/wmspandian/goods': CloudGoodsUse
    'pages/wmstiaojiao/wmstiaojiao': { query: EditorUse['query'] & { ppriceadjustcode?: string; shopCode?: string } }
    'pages/wmstiaojiao/list': CloudListUse
    'pages/wmstiaojiao/goods': CloudGoodsUse
    'pages/wmsyiku/wmsyiku': CloudEditorUse
    'pages/wmsyiku/list': CloudListUse
    'pages/wmsyiku/goods': {
      /** The bin whose goods are shown, and what was scanned of them. */
      query: GoodsQuery & {
        bin?: string
        tobin?: string
        isForText?: string
        location?: string
        locationcodeText?: string
      }
      answers: PickerUse['answers']
    }
    'pages/wmshuiku/wmshuiku': CloudEditorUse
    'pages/wmshuiku/list': CloudListUse
    'pages/wmshuiku/goods': {
      query: GoodsQuery & { location?: string; locationcode?: string; tolocation?: string; tolocationcode?: string }
      answers: PickerUse['answers']
    }
  }
}
