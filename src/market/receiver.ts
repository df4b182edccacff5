import type { Delivery } from '@/mall/addressBook'
import type { Receiver } from '@/records/buying'

/** The delivery address of an enquiry, offer or order. Undefined when none was chosen yet. */
export const deliveryOf = (to: Receiver): Delivery | undefined =>
  to.receiverAddress
    ? {
        id: to.receiverId,
        name: to.receiverName ?? '',
        phone: to.receiverPhone ?? '',
        province: to.receiverProvince ?? '',
        city: to.receiverCity ?? '',
        county: to.receiverRegion ?? '',
        address: to.receiverAddress,
      }
    : undefined

export const ofDelivery = ({ id, name, phone, province, city, county, address }: Delivery): Receiver => ({
  receiverId: id,
  receiverName: name,
  receiverPhone: phone,
  receiverProvince: province,
  receiverCity: city,
  receiverRegion: county,
  receiverAddress: address,
})
