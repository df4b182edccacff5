import { $u } from '@/api'
import type { Enquiry } from '@/records/enquiries'

/** Enquiries keep no more than the numbers of their suppliers. Gives it with their names, as far as these can be had. */
export async function withSuppliers(enquiry: Enquiry): Promise<Enquiry> {
  if (!enquiry.supplierId) return enquiry
  const asked = { current: 1, size: 200, value: '' }
  const reply = await $u.run('shopapUserRelationSupplierPage', asked, { quiet: true })
  const names = new Map(reply?.data?.records?.map(({ id, shopName }) => [String(id), shopName]))
  const ids = enquiry.supplierId.split(',')
  return { ...enquiry, supplierText: ids.map((id) => names.get(id) ?? id).join(',') }
}
