import type { CallOptions } from '@/api'
import { everyRow } from '@/api/everyRow'
import { inShop } from '@/api/host'
import { isCalled } from '@/common/text'
import type { TaskLine } from '@/records/warehouse'

export type Bin = Pick<TaskLine, 'bin' | 'locationcounty'>

/** The bins of a line's warehouse, or with `name` only those with a similar name. */
export async function readBins(
  { locationcode = '', location }: TaskLine,
  shop?: string,
  name?: string,
  options?: CallOptions,
) {
  const asked = { locationcode, locationname: location, bin: name, ...inShop(shop) }
  const found = await everyRow('binPage', asked, options)
  return found?.map(({ bin, locationcounty }): Bin => ({ bin, locationcounty }))
}
/** The bin with this name. Null when there is none, undefined when the request failed. */
export async function findBin(name: string, line: TaskLine, shop?: string) {
  const found = await readBins(line, shop, name)
  return found && (found.find(({ bin }) => isCalled(bin, name)) ?? null)
}
