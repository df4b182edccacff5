import type { Call, Handlers } from '../call.ts'
import { itemsFor, modelOf } from '../catalogue/cars.ts'
import type { Params } from '../rows.ts'

const partsFor = (call: Call, car: Params) =>
  itemsFor(call.world, modelOf(car)).map((item) => String(item.itemmgroupno))

export const handlers: Handlers = {
  appRepairFeedbackSave: (params, { world }) => void world.table('feedback').push(params),
  epCcarItemGetByVin: (params, call) => partsFor(call, params).map((itemCode) => ({ itemCode })),
  epCgetProductByLevelId: ({ levelIds = [] }, call) =>
    [levelIds].flat().map((levelId: unknown) => ({ lyProduct: { models: partsFor(call, { levelId }) } })),
}
