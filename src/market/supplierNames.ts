import { everyRow } from '@/api/everyRow'
import type { Enquiry } from '@/records/enquiries'

/** Adds the names of an enquiry's suppliers, of which only the ids are stored. Unknown ones keep their id. */
export async function withSuppliers(enquiry: Enquiry): Promise<Enquiry> {
  if (!enquiry.supplierId) return enquiry
  const suppliers = await everyRow('shopapUserRelationSupplierPage', { value: '' }, { quiet: true })
  const names = new Map(suppliers?.map(({ id, shopName }) => [String(id), shopName]))
  const ids = enquiry.supplierId.split(',')
  return { ...enquiry, supplierText: ids.map((id) => names.get(id) ?? id).join(',') }
}
