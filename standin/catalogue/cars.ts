import { refuse } from '../call.ts'
import type { Params } from '../rows.ts'
import { vehicles } from '../seed/goods.ts'
import type { World } from '../world.ts'

const place = (code: unknown) => Number(code) % vehicles.length
/** A number always means the same model; each model of the catalogue and of the library is one that the firm has parts for. */
export function modelOf({ vin, mcid, levelId }: Params) {
  const found = vin ? parseInt(String(vin), 36) % vehicles.length : place(mcid || levelId || Number.NaN)
  return vehicles[found] ?? refuse('没有这个车型')
}
export const codeOf = (model: string) => String(vehicles.indexOf(model))

/** Numbers that nobody knows begin with LZZ, and those that fit several cars with LFB. */
export const isKnown = (vin: unknown) => /^(?!LZZ)[\dA-HJ-NPR-Z]{17}$/i.test(String(vin))
export const isAmbiguous = (vin: unknown) => /^LFB/i.test(String(vin))

/** What a model's name says: 云岭L5 1.5T. */
export function readModel(model: string) {
  const [, brand = '', series = '', engine = ''] = /^(\D+?)([A-Z]\d+) (.+)$/.exec(model) ?? []
  return { brand, series, engine, isManual: engine.endsWith('D') }
}

/** The same model is sold with either gearbox: with the rarer one it has another id. */
export const isManual = (params: Params) =>
  readModel(modelOf(params)).isManual === Number(params.levelId || 0) < vehicles.length

export const itemsFor = ({ items }: World, model: string) => items.filter((item) => item.itemmattribute2 === model)
