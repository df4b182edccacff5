import type { Figure } from './goods'

/** A customer or a supplier. */
export interface Party {
  id: number
  customercode: string
  customername: string
  /** 0 active, 1 stopped, 2 waiting for approval. */
  isblacklist: number | string
  handphone?: string
  phone?: string
  linkman?: string
  sex?: string
  province?: string
  city?: string
  area?: string
  address?: string
  relasalesman?: string
  createdate?: string
  totalbalanceamount?: Figure
  parameterMappiclist?: string[]

  // The terms that bills take over.
  acctype?: string | null
  isarrear?: number | string
  taxrate?: Figure
  invoicetype?: string | null
  partssalesprice?: string
  /** Lists write it in small letters. */
  memberId?: string | number
  memberid?: string | number
}

/** A delivery address of a customer. */
export interface Address {
  id?: number
  customercode?: string
  linkman: string
  handphone: string
  province: string
  city: string
  area: string
  address: string
  isdefault: number | string
}

interface FormUse {
  /** The record to change; `i` when a document wants the saved record. */
  query: { code?: string; i?: number }
  answers: { backData: object }
}
interface ChooserUse {
  answers: { backData: { selectedList: Party } }
}

declare module '@/routes' {
  interface Pages {
    'pages/user/customer/customer': { query: { index?: number | string; isthreepf?: number | string } }
    'pages/user/customer/add/add': FormUse
    'pages/capacity/enquiry/supply': { query: { code: string; issupplier?: number; id?: number } }
    'pages/user/supplier/supplier': { query: { type?: 1 }; answers: { backData: { selectedList: Party } } }
    'pages/user/supplier/add/add': FormUse
    'pages/user/staffRecord/add/add': FormUse
    'pages/outbound/selectSupplier/selectSupplier': ChooserUse
    'pages/capacity/outReturn/selectSupplier/selectSupplier': ChooserUse
    'pages/outbound/address/address': {
      /** With `type` "6" the addresses are only looked at. */
      query: { customercode?: string; customername?: string; type?: string }
      answers: { backData: { address: Address } }
    }
    'pages/outbound/addSite/addSite': {
      query: { customercode: string; customername: string; content?: Address }
      answers: { backData: object }
    }
  }
}
