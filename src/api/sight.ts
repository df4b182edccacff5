import { hide, type Sight } from '@/runtime/unseen'
import type { CallName } from './samples'

/** What the signed-in user may see of an operation's answers. */
type SightOf = (operation: CallName) => Sight
let sightOf: SightOf = () => () => true
export const installSight = (rule: SightOf) => {
  sightOf = rule
}

/** A record, or an answer, as this operation tells it to the user. */
export function asTold<Told>(told: Told, operation: CallName, { functioncode }: { functioncode?: unknown } = {}): Told {
  return hide(told, sightOf(operation), String(functioncode ?? ''))
}
