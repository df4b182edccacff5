import { refuse } from './call.ts'
import type { Params } from './rows.ts'
import { vehicles } from './seed/goods.ts'
import type { World } from './world.ts'

/** Models go by their place in the list; a vehicle number always means the same one. */
export function modelOf({ vin, mcid }: Params) {
  const place = vin ? parseInt(String(vin), 36) % vehicles.length : Number(mcid)
  return vehicles[place] ?? refuse('没有这个车型')
}

export function readVin({ vin }: Params) {
  if (!/^[\dA-HJ-NPR-Z]{17}$/i.test(String(vin))) refuse('车架号无法识别')
  const [series = '', engine = ''] = modelOf({ vin }).split(' ')
  return {
    modelName: `${series} ${engine}`,
    brand: series.slice(0, 2),
    series,
    brandImg: '',
    vehicleConfig: { 车系: series, 排量: engine, 变速箱: engine.endsWith('D') ? '手动' : '自动' },
  }
}

/** The numbers of parts that are made for a model; a word narrows them. */
export const partsFor = ({ items }: World, model: string, word = '') =>
  items
    .filter((item) => item.itemmattribute2 === model && item.itemmitemname.includes(word.trim()))
    .map((item) => String(item.itemmgroupno))
