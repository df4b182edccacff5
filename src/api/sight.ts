import { hide, type Sight } from '@/runtime/unseen'
import type { CallName } from './samples'

/** Gives the fields that the signed-in user may see in an operation's answers. */
type SightOf = (operation: CallName) => Sight
let sightOf: SightOf = () => () => true
export const installSight = (rule: SightOf) => {
  sightOf = rule
}

/** Hides the fields of an answer that the user may not see. Gives the same object. */
export function asTold<Told>(told: Told, operation: CallName, { functioncode }: { functioncode?: unknown } = {}): Told {
  return hide(told, sightOf(operation), String(functioncode ?? ''))
}
