import { $u, type Reply } from '@/api'

export interface Region {
  id: string | number
  areaname: string
}
declare module '@/api/request' {
  interface Replies {
    areaProvince: Reply<Region[] | null>
    areaCityarea: Reply<Region[] | null>
  }
  interface Requests {
    areaCityarea: { parentId: Region['id'] }
  }
}
/** Gives the regions in a region, or all provinces. Undefined when it fails. */
export type RegionSource = (parent?: Region) => Promise<Region[] | undefined>

export const regionsOfBackend: RegionSource = async (parent) => {
  const reply = await (parent ? $u.run('areaCityarea', { parentId: parent.id }) : $u.run('areaProvince'))
  return reply && (reply.data ?? [])
}
