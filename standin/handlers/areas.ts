import type { Handlers } from '../call.ts'
import { areasBelow, provinces } from '../seed/areas.ts'

export const areas: Handlers = {
  areaProvince: provinces,
  areaCityarea: ({ parentId }) => areasBelow(String(parentId)),
}
