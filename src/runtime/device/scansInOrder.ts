import { inTurn } from '../wait'
import { alarmed } from './sound'

/** A hand that is scanning stops so long after an alarm. */
const reaction = 600

/**
 * Hears scans that mean something by those before them. After an alarm, all that were made before anybody could stop are
 * `isMissed`: they would land where they don't belong.
 */
export function scansInOrder(hear: (code: string, isMissed: boolean) => Promise<unknown>, before?: Promise<unknown>) {
  const next = inTurn((code: string, at: number) => hear(code, at < alarmed + reaction), before)
  return (code: string) => next(code, performance.now())
}
