/** A delivery address of a customer. */
export interface Address {
  linkman: string
  handphone: string
  province: string
  city: string
  area: string
  address: string
  isdefault: number | string
  [other: string]: unknown
}
export const blankAddress = (isdefault: 0 | 1 = 0): Address => ({
  linkman: '',
  handphone: '',
  province: '',
  city: '',
  area: '',
  address: '',
  isdefault,
})
