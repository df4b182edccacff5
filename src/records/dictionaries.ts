import type { Done, Reply, Rows } from '@/api/request'
import type { Figure } from './goods'
import type { Switch } from './session'

/** What bills and forms offer to choose from: ways to pay, units, warehouses and the like. */
export interface DictionaryEntry {
  id?: number | string
  /** The dictionary that it belongs to. */
  pid: number | string
  name: string
  /** Codes of the shops that it is for, with "," between them; all when there are none. */
  comnocode: string
  isall: Switch
  indexid: string
  /** Ways to pay: on account, or in another way. */
  isarrear?: Figure
  isotheracctype?: Figure
  /** Kinds of invoice; in percent. */
  taxrate?: Figure
  /** Carriers. */
  carrycode?: string
  /** Kinds of boxes: what nailing one up costs. */
  boxprice?: Figure
  linkman?: string
  phone?: string
  province?: string
  city?: string
  area?: string
  address?: string
  bankcard?: string
  warehousemanager?: string
  /** Warehouses: "0" for waste, "1" for what is sold at a discount. */
  warehouseattributes?: string
}
export interface Dictionary {
  id: number | string
  label: string
  children?: DictionaryEntry[]
}

type Named = Pick<DictionaryEntry, 'name'> & Partial<DictionaryEntry>
declare module '@/api/request' {
  interface Replies
    extends Record<
        'PublicDataTree' | 'CustomerDataTree' | 'PartsDataTree' | 'RectypeDataTree',
        Reply<Dictionary[] | null>
      >,
      Record<
        | 'PublicDataChildList'
        | 'CustomerDataChildList'
        | 'PartsDataChildList'
        | 'RectypeDataChildList'
        | 'apiCustomerDownListCustomer'
        | 'publicModeldownListPublicDataZero',
        Rows<Named>
      >,
      Record<
        | 'publicdataSave'
        | 'publicdataUpdate'
        | 'publicdataDelete'
        | 'customerSave'
        | 'customerUpdate'
        | 'customerDelete'
        | 'partsbusinessSave'
        | 'partsbusinessUpdate'
        | 'partsbusinessDelete'
        | 'RectypeDataSave'
        | 'RectypeDataUpdate'
        | 'RectypeDataDelete',
        Done
      > {}

  interface Requests {
    /** The dictionary's number, and what its entries must say. */
    PublicDataChildList: { id: number } & Partial<Omit<DictionaryEntry, 'id'>>
    publicModeldownListPublicDataZero: { id: number }
  }
}
declare module '@/lists/records' {
  interface RecordKinds {
    dictionary: DictionaryEntry
  }
}

declare module '@/routes' {
  interface Pages {
    'pages/user/standard/gonggongziliao/zhifu/zhifu': {
      /** The dictionary, and the place of its family. */
      query: { i: Dictionary; e: number }
    }
  }
}
