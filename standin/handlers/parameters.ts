import { type Handlers, type Params, paged, refuse } from '../call.ts'
import { equals, narrow } from '../narrow.ts'
import { parameterGroups } from '../seed/settings.ts'
import type { World } from '../world.ts'

/** What the firm has set, as the app reads it at sign-in. */
export const switchesOf = ({ parameters }: World): Params =>
  Object.fromEntries(parameters.map(({ paramName, paramValue }) => [paramName, paramValue]))

function checked({ parameters }: World, { paramName, paramValue }: Params) {
  const parameter = parameters.find((one) => one.paramName === paramName) ?? refuse(`参数不存在：${paramName}`)
  if (parameter.fieldValue.type === 'inputNumber' && !/^\d+(\.\d+)?$/.test(String(paramValue)))
    refuse(`${parameter.shortDesc}请输入数字`)
  return { parameter, value: String(paramValue) }
}

export const parameters: Handlers = {
  systemGroupList: () => parameterGroups,
  systemParameterPage: (params, { world }) =>
    paged(narrow(world.parameters, params, { groupId: equals('groupId') }), params),
  /** The body is a bare list. All changes are kept or none. */
  updateSystemParameter(changes, { world }) {
    const all = Object.values(changes).map((change) => checked(world, change))
    for (const { parameter, value } of all) parameter.paramValue = value
  },
}
