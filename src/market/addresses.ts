import type { Book } from '@/lists/book'
import { addressParts, addressRows, placeOf } from '@/mall/addressBook'
import type { MarketAddress } from '@/records/buying'

/** The user's delivery addresses in the marketplace. */
export const addresses: Book<MarketAddress> = {
  name: '地址',
  list: 'shopapiuseruserAddressList',
  save: 'shopapiuserUserAddressSave',
  update: 'shopapiuserUserAddressUpdate',
  remove: 'shopapiuseruserAddressDelete',
  removes: ({ id }) => [id],
  sends: (address) => ({ ...address, region: placeOf(address) }),
  rows: addressRows('isdefault'),
  parts: [...addressParts, { label: '设为默认', fields: ['isdefault'] }],
  blank: () => ({ name: '', phone: '', province: '', city: '', county: '', address: '', isdefault: 1 }),
}
