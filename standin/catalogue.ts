import { Refusal, refuse } from './call.ts'
import type { Params } from './rows.ts'
import { vehicles } from './seed/goods.ts'

function readVin({ vin }: Params) {
  if (!/^[\dA-HJ-NPR-Z]{17}$/i.test(String(vin))) refuse('车架号无法识别')
  const [series = '', engine = ''] = (vehicles[parseInt(String(vin), 36) % vehicles.length] ?? '').split(' ')
  return {
    modelName: `${series} ${engine}`,
    brand: series.slice(0, 2),
    series,
    brandImg: '',
    vehicleConfig: { 车系: series, 排量: engine, 变速箱: engine.endsWith('D') ? '手动' : '自动' },
  }
}

const answers: Record<string, (params: Params) => unknown> = {
  'carvin/getVehicleConfig': readVin,
  'lyBrand/brandImage': () => [],
}

/** The vehicle catalogue: a service of its own, which answers whoever the backend has introduced. */
export function askCatalogue(path: string, params: Params, isKnown: boolean) {
  if (!isKnown) return { code: 40006, msg: '登录已过期', data: null }
  try {
    const answer = answers[path] ?? refuse(`目录-演示目录没有这个功能：${path}`, 1002)
    return { code: '0', msg: '', data: answer(params) }
  } catch (error) {
    if (error instanceof Refusal) return { code: error.code, msg: error.msg, data: null }
    throw error
  }
}
