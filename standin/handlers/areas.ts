import type { Handlers } from '../call.ts'
import { areasBelow, provinces } from '../seed/areas.ts'

export const handlers: Handlers = {
  areaProvince: provinces,
  areaCityarea: ({ parentId }) => areasBelow(String(parentId)),
}
