import { type Handler, Refusal, refuse } from '../call.ts'
import type { Params } from '../rows.ts'
import { type Answers, Body, type Place } from './answers.ts'
import { isKnown, isManual, modelOf, readModel } from './cars.ts'
import { models } from './models.ts'
import { parts } from './parts.ts'
import { brandPicture } from './pictures.ts'
import { upkeep } from './upkeep.ts'

export { searchParts } from './models.ts'
export { drawPicture } from './pictures.ts'

const answers: Answers = {
  ...models,
  ...parts,
  ...upkeep,
  'carvin/getVehicleConfig'(params, { origin }) {
    if (params.vin && !isKnown(params.vin)) refuse('车架号无法识别')
    const model = modelOf(params)
    const { brand, series, engine } = readModel(model)
    const gearbox = isManual(params) ? '手动' : '自动'
    return {
      modelName: model,
      brand,
      series,
      year: '2021',
      emissionStandard: '国六',
      brandImg: brandPicture(origin, brand),
      transmissionType: gearbox,
      gearNumber: 6,
      vehicleConfig: { 车系: series, 排量: engine, 变速箱: gearbox },
    }
  },
  'epcLog/saveVin': () => null,
  'epcLog/saveModel': () => null,
}

function find(path: string) {
  const cut = path.lastIndexOf('/') + 1
  return { answer: answers[path] ?? answers[path.slice(0, cut)], code: decodeURIComponent(path.slice(cut)) }
}

/** The vehicle catalogue: a service of its own, which answers whoever the backend has introduced. */
export function askCatalogue(path: string, params: Params, place: Place, token: string) {
  if (!place.world.catalogueTokens.has(token)) return { code: 40006, msg: '登录已过期', data: null }
  try {
    const { answer = () => refuse(`演示目录没有这个功能：${path}`, 1002), code } = find(path)
    const told = answer({ ...params, code }, place)
    return { code: '0', msg: '', ...(told instanceof Body ? told.fields : { data: told ?? null }) }
  } catch (error) {
    if (error instanceof Refusal) return { code: error.code, msg: error.msg, data: null }
    throw error
  }
}

/** Before the app is connected to the catalogue, the backend asks it in its place. */
export function passOn(path: string): Handler | undefined {
  const answer = answers[path]
  return answer && ((params, { world, origin }) => answer(params, { world, origin: origin.replace(/api$/, 'gateway') }))
}
