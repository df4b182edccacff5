import { Refusal, refuse } from './call.ts'
import type { Params } from './rows.ts'
import { vehicles } from './seed/goods.ts'
import { modelOf, partsFor, readVin } from './vehicles.ts'
import type { World } from './world.ts'

const answers: Record<string, (params: Params, world: World) => unknown> = {
  'carvin/getVehicleConfig': readVin,
  'lyBrand/brandImage': () => [],
  'mdqt/llq/vins/cars/vin': (params) => ({
    brandCode: readVin(params).brand,
    mcid: String(vehicles.indexOf(modelOf(params))),
  }),
  'epcLog/saveVin': () => null,
  'mdqt/llq/vins/engine/parts/search_key': (params, world) =>
    partsFor(world, modelOf(params), params.search_key).map((pid) => ({ pid })),
}

/** The vehicle catalogue: a service of its own, which answers whoever the backend has introduced. */
export function askCatalogue(path: string, params: Params, world: World, token: string) {
  if (!world.catalogueTokens.has(token)) return { code: 40006, msg: '登录已过期', data: null }
  try {
    const answer = answers[path] ?? refuse(`目录-演示目录没有这个功能：${path}`, 1002)
    return { code: '0', msg: '', data: answer(params, world) }
  } catch (error) {
    if (error instanceof Refusal) return { code: error.code, msg: error.msg, data: null }
    throw error
  }
}
