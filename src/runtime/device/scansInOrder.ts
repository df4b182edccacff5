import { inTurn } from '../wait'
import { alarm } from './sound'

/** A hand that is scanning stops so long after an alarm. */
const reaction = 600

/**
 * Hears scans that mean something by those before them. Once one is refused, so are all that were made before anybody
 * could stop: they would land where they don't belong.
 */
export function scansInOrder(hear: (code: string) => Promise<unknown>, before?: Promise<unknown>) {
  let stopped = Number.NEGATIVE_INFINITY
  const next = inTurn(async (code: string, at: number) => {
    const heard = at < stopped ? alarm() : await hear(code)
    if (heard === false) stopped = performance.now() + reaction
    return heard
  }, before)
  return (code: string) => next(code, performance.now())
}
