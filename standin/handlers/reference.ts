import { type Handlers, type Params, paged } from '../call.ts'
import { areasBelow, provinces } from '../seed/areas.ts'
import { dictionariesOf, type Family } from '../seed/dictionaries.ts'
import { filters, queries } from '../seed/filters.ts'
import { forms } from '../seed/forms.ts'

/** What forms and pickers ask for. */
const entries =
  (family: Family) =>
  ({ id, ...params }: Params) =>
    paged(dictionariesOf(family).find((dictionary) => dictionary.id === Number(id))?.children ?? [], {
      size: 100,
      ...params,
    })

export const reference: Handlers = {
  PublicDataChildList: entries('publicdata'),
  CustomerDataChildList: entries('customer'),
  PartsDataChildList: entries('partsbusiness'),
  RectypeDataChildList: entries('rectype'),
  classifyInquire: ({ pageCode }) => structuredClone(forms[pageCode] ?? []),
  findListApp: ({ conditionCode }) => filters[conditionCode] ?? [],
  querydFindQueryList: ({ conditionCode }) => queries[conditionCode as keyof typeof queries] ?? [],
  areaProvince: () => provinces(),
  areaCityarea: ({ parentId }) => areasBelow(String(parentId)),
}
