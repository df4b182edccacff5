import { chooseRegion } from '@/components/choose'
import type { FormRow } from '@/components/form/rows'
import type { Address } from '@/records/people'

export const blankAddress = (isdefault: 0 | 1 = 0): Address => ({
  linkman: '',
  handphone: '',
  province: '',
  city: '',
  area: '',
  address: '',
  isdefault,
})

export interface Region {
  province?: string
  city?: string
  area?: string
}
export const regionOf = ({ province, city, area }: Region) => [province, city, area].filter(Boolean).join('-')

/** The form row for a region, which records keep in three fields. */
export const regionRow = {
  label: '省市区',
  field: 'province',
  shows: regionOf,
  pick: () => chooseRegion(),
} satisfies FormRow<Region>

/** The form rows of a delivery address. */
export const addressRows: FormRow<Address>[] = [
  { label: '联系人', field: 'linkman', needed: '请填写联系人', hint: '请填写联系人名称' },
  { label: '手机号码', field: 'handphone', needed: '请填写联系号码', kind: 'tel', hint: '请填手机号码' },
  regionRow,
  { label: '详细地址', field: 'address', hint: '请填写详细地址' },
  { label: '设为默认', field: 'isdefault', kind: 'switch' },
]
