import { type OperationName, operations } from '../../../src/api/operations.ts'
import { handlers } from '../../../standin/registry.ts'
import type { Params } from '../../../standin/rows.ts'
import { openWorld } from '../../../standin/start.ts'

/** A fresh backend with somebody signed in; answers travel as they do over the line. */
export function openBackend(comno = '001') {
  const world = openWorld()
  const session = { usercode: 'Y001', comno }
  const ask = (name: OperationName, params: Params = {}) => {
    const inPath = Object.fromEntries(new URLSearchParams(operations[name].path.split('?')[1]))
    const answer = handlers[name]?.({ ...inPath, ...structuredClone(params) }, { world, session, origin: '' })
    return answer === undefined ? undefined : JSON.parse(JSON.stringify(answer))
  }
  return { ask, session, world }
}
