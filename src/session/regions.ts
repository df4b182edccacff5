import type { Region, RegionSource } from '@/components/regions'

/** The backend tells regions only to those who have signed in. */
export const knownRegions: RegionSource = async (parent) => {
  const { areaList } = await import('@vant/area-data')
  const id = String(parent?.id ?? '')
  const [names, start] = !id
    ? [areaList.province_list, '']
    : id.endsWith('0000')
      ? [areaList.city_list, id.slice(0, 2)]
      : [areaList.county_list, id.endsWith('00') ? id.slice(0, 4) : 'none']
  return Object.entries(names).flatMap(([id, areaname]): Region[] => (id.startsWith(start) ? [{ id, areaname }] : []))
}
