import type { Bill, BillField } from '@/records/bills'
import type { Address } from '@/records/people'

const parts = ['linkman', 'handphone', 'province', 'city', 'area', 'address'] as const

/** The fields in which a kind of bill keeps an address. */
export type DeliveryFields = Record<(typeof parts)[number], BillField>

export const salesDelivery: DeliveryFields = {
  linkman: 'deliverylinkman',
  handphone: 'deliveryhandphone',
  province: 'deliveryprovince',
  city: 'deliverycity',
  area: 'deliveryarea',
  address: 'deliveryaddress',
}
export const quotationDelivery: DeliveryFields = {
  linkman: 'receivername',
  handphone: 'receiverphone',
  province: 'receiverprovince',
  city: 'receivercity',
  area: 'receiverregion',
  address: 'receiveraddress',
}

export const deliveryTo = (fields: DeliveryFields, address: Partial<Address>): Bill =>
  Object.fromEntries(parts.map((part) => [fields[part], address[part] ?? '']))

export const deliveryOn = (fields: DeliveryFields, bill: Bill): Partial<Address> =>
  Object.fromEntries(parts.map((part) => [part, bill[fields[part]]]))
