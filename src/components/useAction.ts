import { ref } from 'vue'
import { mayAct } from '@/runtime/feedback'
import { buttonChanged } from '@/runtime/taps'

/** Long enough for a finger that taps twice out of habit. */
const pause = 500
/** And long enough for a slow one. */
const slowPause = 1500

/**
 * An action that runs once, however often its button is tapped: further taps are ignored until it has ended, and for a
 * moment after. Where it `adds` something, which it tells by giving something, the same isn't added again for longer. A
 * slow second tap doesn't run what has come where another button was, unless it `onlyLooks`.
 */
export function useAction<Args extends unknown[]>(
  action: (...args: Args) => unknown,
  { onlyLooks = false, adds = false } = {},
) {
  const running = ref(false)
  let ended = Number.NEGATIVE_INFINITY
  const none = {}
  let last: unknown = none
  async function run(...args: Args) {
    const rest = adds && args[0] === last ? slowPause : pause
    if (!(onlyLooks || mayAct()) || running.value || performance.now() - ended < rest) return
    last = none
    running.value = true
    try {
      if (await action(...args)) last = args[0]
    } finally {
      running.value = false
      ended = performance.now()
      buttonChanged()
    }
  }
  return [run, running] as const
}
