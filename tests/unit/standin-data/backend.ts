import type { OperationName } from '../../../src/api/operations.ts'
import { handlers } from '../../../standin/registry.ts'
import type { Params } from '../../../standin/rows.ts'
import { openWorld } from '../../../standin/start.ts'

/** A fresh backend with somebody signed in; answers travel as they do over the line. */
export function openBackend(comno = '001') {
  const world = openWorld()
  const session = { usercode: 'Y001', comno }
  const ask = (name: OperationName, params: Params = {}) => {
    const answer = handlers[name]?.(structuredClone(params), { world, session, origin: '' })
    return answer === undefined ? undefined : JSON.parse(JSON.stringify(answer))
  }
  return { ask, session, world }
}
