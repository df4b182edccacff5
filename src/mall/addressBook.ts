import { regionOf, regionRow } from '@/components/address'
import type { Field, FormRow } from '@/components/form/rows'
import type { Book } from '@/lists/book'
import type { ChooserConfig } from '@/lists/Chooser.vue'
import type { Part } from '@/lists/versions'
import type { MallAddress } from '@/records/procurement'

/** A delivery address, in both malls. */
export type Delivery = Omit<MallAddress, 'alias' | 'isDefault'>
export const placeOf = ({ province, city, county }: Delivery) => regionOf({ province, city, area: county })

export function addressRows<A extends Delivery>(usual: Field<A>, ...more: FormRow<A>[]): FormRow<A>[] {
  const rows: FormRow<Delivery>[] = [
    { label: '联系人', field: 'name', needed: '请填写联系人', hint: '请填写联系人名称' },
    { label: '手机号码', field: 'phone', needed: '请填写联系号码', kind: 'openTel', hint: '请填写手机号码' },
    {
      label: '省市区',
      // Not `county`: some cities have no districts.
      field: 'province',
      needed: '请选择省市区',
      hint: '请选择省市区',
      shows: placeOf,
      async pick() {
        const chosen = await regionRow.pick()
        return chosen && { province: chosen.province, city: chosen.city, county: chosen.area }
      },
    },
    { label: '详细地址', field: 'address', needed: '请填写详细地址', hint: '请填写详细地址' },
  ]
  return [...(rows as unknown as FormRow<A>[]), ...more, { label: '设为默认', field: usual, kind: 'switch' }]
}

export const addressParts: readonly Part<Delivery>[] = [
  { label: '联系人', fields: ['name'] },
  { label: '手机号码', fields: ['phone'] },
  { label: '省市区', fields: ['province', 'city', 'county'], shows: placeOf },
  { label: '详细地址', fields: ['address'] },
]

export const addressChooser = <A extends Delivery>(
  { list, update }: Book<A>,
  form: NonNullable<ChooserConfig<A>['form']>['page'],
  usual: Field<A>,
): ChooserConfig<A> => ({
  title: '我的收货地址',
  operation: list,
  key: 'id',
  size: 100,
  above: placeOf,
  lines: ({ address, name, phone }) => [address, [name, phone].filter(Boolean).join(' ')],
  form: { page: form, query: (content) => ({ content }), name: '添加收货地址' },
  usual: { field: usual, update },
})
