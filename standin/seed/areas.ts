import { areaList } from '@vant/area-data'

interface Area {
  id: number
  areaname: string
}

const areas = (list: Record<string, string>, start = '') =>
  Object.entries(list)
    .filter(([id]) => id.startsWith(start))
    .map(([id, areaname]): Area => ({ id: Number(id), areaname }))

export const provinces = () => areas(areaList.province_list)

/** Cities of a province, districts of a city, and nothing below a district. */
export function areasBelow(id: string): Area[] {
  if (id.endsWith('0000')) return areas(areaList.city_list, id.slice(0, 2))
  if (id.endsWith('00')) return areas(areaList.county_list, id.slice(0, 4))
  return []
}
