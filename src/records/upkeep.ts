import type { Done, Reply, Rows } from '@/api/request'

/** What a car takes for its care: groups, their categories, and products with their facts. */
export interface UpkeepCategory {
  value: string
  products: readonly Product[]
}
export interface UpkeepGroup {
  value: string
  items: readonly UpkeepCategory[]
}
/** As the vehicle data service has it. */
export interface Product {
  productId?: string | number
  productNo?: string
  brand?: string
  models?: string
  category?: string
  type?: string
  specification?: string
  notes?: string
  level?: string
  /** Addresses of pictures, with "," between them. */
  imgs?: string
  /** Price of a litre, and what the work costs. */
  spare1?: string
  spare2?: string
  spare3?: string
  spare4?: string
  spare5?: string
  spare6?: string
}
/** A product as its card and its page show it. The service logs what was seen in the same words. */
export interface CareProduct {
  images: string[]
  item_no?: string
  /** Where the service has nothing to tell, some texts are an object without members. */
  brand_name?: string | object
  models1?: string | object
  series?: string | object
  specification?: string | object
  category?: string
  type?: string
  /** Which clip a wiper takes. */
  spare5?: string
  notes?: string
  /** What a litre costs the owner, and what the work costs. */
  spare1?: string
  spare2?: string
  productId?: string | number
  outerPartsNo?: string
  properties: { name: string; value: string }[]
  properties2?: { name: string; value: string }[]
  auto_params?: { param_texts?: { param_text?: string }[] }[]
  [more: string]: unknown
}

/** What the service tells of a car, by group. */
export type ToldUpkeep = Record<string, { category: string; products?: Product[] | null }[] | null>

/** A car that a product fits. */
export interface Fitting {
  brand?: string
  series?: string
  year?: string
  displacement?: string
}

declare module '@/api/request' {
  interface Replies {
    lyProductProduct: Reply<ToldUpkeep | null>
    lyProductApplyCar: Rows<Fitting>
    lyProductApplyCarBrand: Reply<string[] | null>
    appRepairFeedbackSave: Done
  }
  interface Requests {
    lyProductProduct: { levelId: string; vin: string }
    lyProductApplyCarBrand: Pick<Product, 'productId'>
  }
}

declare module '@/routes' {
  interface Pages {
    'pages/conserve/details': { query: { name: string; index: number; items: readonly UpkeepCategory[] } }
    'pages/conserve/specific': { query: { i: CareProduct } }
    'pages/conserve/feedback': { query: { content?: { id: string; brand: string; name: string; code: string } } }
    'pages/conserve/jiyoujiaocheng': { query: { imgUrl?: string } }
    'pages/conserve/allocation': { query: { vin?: string } }
  }
}
