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
/** Gives what lies in a region, or the provinces; nothing when it could not be had. */
export type RegionSource = (parent?: Region) => Promise<Region[] | undefined>

export const regionsOfBackend: RegionSource = async (parent) => {
  const reply = await (parent ? $u.run('areaCityarea', { parentId: parent.id }) : $u.run('areaProvince'))
  return reply && (reply.data ?? [])
}
