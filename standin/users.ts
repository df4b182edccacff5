import type { AccountName } from './accounts.ts'
import { type Call, refuse, timeOf } from './call.ts'
import type { Params } from './rows.ts'
import type { World } from './world.ts'

export function userOf(world: World, usercode: string) {
  return world.users.find((user) => user.usercode === usercode) ?? refuse('用户不存在')
}
export const accountOf = (call: Call): AccountName => userOf(call.world, call.session.usercode).account ?? 'salesman'

export const parametersOf = (world: World) => world.table('parameters')
/** What the firm has set, as the app reads it at sign-in. */
export const switchesOf = (world: World): Params =>
  Object.fromEntries(parametersOf(world).map(({ paramName, paramValue }) => [paramName, paramValue]))

/** Who wrote a record, and when. */
export function stamp(call: Call): Params {
  const { username, usercode } = userOf(call.world, call.session.usercode)
  return { operatorname: username, operatorcode: usercode, docdate: timeOf(call) }
}
