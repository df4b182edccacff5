import type { AccountName } from './accounts.ts'
import { type Call, refuse, timeOf } from './call.ts'
import type { Params } from './rows.ts'
import { ownGroup } from './seed/settings.ts'
import type { World } from './world.ts'

export function userOf(world: World, usercode: string) {
  return world.users.find((user) => user.usercode === usercode) ?? refuse('用户不存在')
}
export const accountOf = (call: Call): AccountName => userOf(call.world, call.session.usercode).account ?? 'salesman'

/** What can be set, as a user sees it. */
export const parametersOf = (world: World, usercode = '') =>
  world
    .table('parameters')
    .map(({ own, ...parameter }): Params => ({ ...parameter, paramValue: own?.[usercode] ?? parameter.paramValue }))
const valuesOf = (parameters: Params[]): Params =>
  Object.fromEntries(parameters.map(({ paramName, paramValue }) => [paramName, paramValue]))
/** What the firm has set, as the app reads it at sign-in, and what a user has. */
export const switchesOf = (world: World) => valuesOf(parametersOf(world).filter(({ groupId }) => groupId !== ownGroup))
export const ownSettingsOf = (world: World, usercode: string) =>
  valuesOf(parametersOf(world, usercode).filter(({ groupId }) => groupId === ownGroup))

/** Who wrote a record, and when. */
export function stamp(call: Call): Params {
  const { username, usercode } = userOf(call.world, call.session.usercode)
  return { operatorname: username, operatorcode: usercode, docdate: timeOf(call) }
}
