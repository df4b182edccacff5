import { type Call, type Handlers, refuse } from '../call.ts'
import type { Past } from '../past.ts'
import { equals, narrow, type Params, paged } from '../rows.ts'
import { newParameters, ownGroup, parameterGroups } from '../seed/settings.ts'
import { parametersOf } from '../users.ts'

function checked({ world }: Call, { paramName, paramValue }: Params) {
  const parameter =
    world.table('parameters').find((one) => one.paramName === paramName) ?? refuse(`参数不存在：${paramName}`)
  if (parameter.fieldValue.type === 'inputNumber' && !/^\d+(\.\d+)?$/.test(String(paramValue)))
    refuse(`${parameter.shortDesc}请输入数字`)
  if (paramName === 'SysPriceDecimalPlaces' && !/^[0-4]$/.test(String(paramValue)))
    refuse(`${parameter.shortDesc}请输入0到4的整数`)
  return { parameter, value: String(paramValue) }
}

export const seed = ({ world }: Past) => world.table('parameters').push(...newParameters())

export const handlers: Handlers = {
  systemGroupList: () => parameterGroups,
  systemParameterPage: (params, { world, session }) =>
    paged(narrow(parametersOf(world, session.usercode), params, { groupId: equals('groupId') }), params),
  /** The body is a bare list. All changes are kept or none. */
  updateSystemParameter(changes, call) {
    const all = Object.values(changes).map((change) => checked(call, change))
    for (const { parameter, value } of all)
      if (parameter.groupId === ownGroup) parameter.own = { ...parameter.own, [call.session.usercode]: value }
      else parameter.paramValue = value
  },
}
