import type { Address } from '@/records/people'

export type { Address }
export const blankAddress = (isdefault: 0 | 1 = 0): Address => ({
  linkman: '',
  handphone: '',
  province: '',
  city: '',
  area: '',
  address: '',
  isdefault,
})
