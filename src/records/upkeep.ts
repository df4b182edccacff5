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

declare module '@/routes' {
  interface Pages {
    'pages/conserve/details': { query: { name: string; index: number; items: readonly UpkeepCategory[] } }
    'pages/conserve/specific': { query: { i: Product } }
    'pages/conserve/feedback': { query: { content?: { id: string; brand: string; name: string; code: string } } }
    'pages/conserve/jiyoujiaocheng': { query: { imgUrl?: string } }
    'pages/conserve/allocation': { query: { vin?: string } }
  }
}
