/** A change of the beans, which are the credit of a marketplace account. */
export interface BeanRecord {
  billRemarks: string
  beans: number
  /** The balance after it. */
  surplusBeans: number
  updatedAt: string
  status: number | string
}
export interface MallBill {
  billName: string
  payAmount: number
  updatedAt: string
  payStatus: number | string
}
