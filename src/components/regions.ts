import { $u } from '@/api'

export interface Region {
  id: string | number
  areaname: string
}
/** Gives what lies in a region, or the provinces; nothing when it could not be had. */
export type RegionSource = (parent?: Region) => Promise<Region[] | undefined>

export const regionsOfBackend: RegionSource = async (parent) => {
  const reply = await (parent
    ? $u.run<Region[] | null>('areaCityarea', { parentId: parent.id })
    : $u.run<Region[] | null>('areaProvince'))
  return reply && (reply.data ?? [])
}
