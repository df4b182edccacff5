import type { Params } from './rows.ts'
import { vehicles } from './seed/goods.ts'

/** The vehicle catalogue: a service of its own, which answers whoever the backend has introduced. */
export function askCatalogue(path: string, { vin }: Params, isKnown: boolean) {
  if (!isKnown) return { code: 40006, msg: '登录已过期', data: null }
  if (path !== 'carvin/getVehicleConfig') return { code: 1002, msg: `目录-演示目录没有这个功能：${path}`, data: null }
  if (!/^[\dA-HJ-NPR-Z]{17}$/i.test(String(vin))) return { code: -13, msg: '车架号无法识别', data: null }
  const [series = '', engine = ''] = (vehicles[parseInt(String(vin), 36) % vehicles.length] ?? '').split(' ')
  return {
    code: '0',
    msg: '',
    data: {
      modelName: `${series} ${engine}`,
      brand: series.slice(0, 2),
      series,
      brandImg: '',
      vehicleConfig: { 车系: series, 排量: engine, 变速箱: engine.endsWith('D') ? '手动' : '自动' },
    },
  }
}
