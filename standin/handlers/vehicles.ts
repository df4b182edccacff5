import type { Handlers } from '../call.ts'
import { modelOf, partsFor } from '../catalogue/cars.ts'

export const handlers: Handlers = {
  epCcarItemGetByVin: (params, { world }) => partsFor(world, modelOf(params)).map((itemCode) => ({ itemCode })),
  epCgetProductByLevelId: ({ levelIds = [] }, { world }) =>
    [levelIds].flat().map((mcid: unknown) => ({ lyProduct: { models: partsFor(world, modelOf({ mcid })) } })),
}
