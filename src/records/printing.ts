import type { TextLike } from '@/common/text'

/** A bill for printing on a receipt. */
export interface PrintedBill {
  title?: string
  name?: string
  customername?: string
  poutcode?: string
  docdate?: string
  second?: PrintedLine[]
  totalqty?: TextLike
  totalsumfalseamount?: TextLike
  receivablefalseamount?: TextLike
  operatorname?: string
  remark?: string
  contactTelephone?: string
  address?: string
}
export interface PrintedLine {
  itemcode?: string
  itemname?: string
  qty?: TextLike
  falseprice?: TextLike
  outfalsepriceamount?: TextLike
}

/** The bill that is printed. */
interface PrintUse {
  query: { poutcode?: string; functioncode?: string; comno?: string; copies?: number }
}
declare module '@/routes' {
  interface Pages {
    'pages/lanya/bleConnect/bleConnect': PrintUse
    'pages/capacity/apply/webview/webview': { answers: { backData: { selectedList: string } } }
    'pages/lanya/sendCommand/sendCommand': PrintUse
  }
}
