import { type Handlers, refuse } from '../call.ts'
import type { Past } from '../past.ts'
import { equals, narrow, type Params, paged } from '../rows.ts'
import { newParameters, parameterGroups } from '../seed/settings.ts'
import { parametersOf } from '../users.ts'
import type { World } from '../world.ts'

function checked(world: World, { paramName, paramValue }: Params) {
  const parameter = parametersOf(world).find((one) => one.paramName === paramName) ?? refuse(`参数不存在：${paramName}`)
  if (parameter.fieldValue.type === 'inputNumber' && !/^\d+(\.\d+)?$/.test(String(paramValue)))
    refuse(`${parameter.shortDesc}请输入数字`)
  return { parameter, value: String(paramValue) }
}

export const seed = ({ world }: Past) => parametersOf(world).push(...newParameters())

export const handlers: Handlers = {
  systemGroupList: () => parameterGroups,
  systemParameterPage: (params, { world }) =>
    paged(narrow(parametersOf(world), params, { groupId: equals('groupId') }), params),
  /** The body is a bare list. All changes are kept or none. */
  updateSystemParameter(changes, { world }) {
    const all = Object.values(changes).map((change) => checked(world, change))
    for (const { parameter, value } of all) parameter.paramValue = value
  },
}
