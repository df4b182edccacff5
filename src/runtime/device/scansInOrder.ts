import { inTurn } from '../wait'

/** A hand that is scanning stops so long after an alarm. */
const reaction = 600

/**
 * Hears scans that mean something by those before them. Once one is refused, all that were made before anybody could stop
 * are `isMissed`: they would land where they don't belong.
 */
export function scansInOrder(hear: (code: string, isMissed: boolean) => Promise<unknown>, before?: Promise<unknown>) {
  let stopped = Number.NEGATIVE_INFINITY
  const next = inTurn(async (code: string, at: number) => {
    const heard = await hear(code, at < stopped)
    if (heard === false) stopped = performance.now() + reaction
    return heard
  }, before)
  return (code: string) => next(code, performance.now())
}
