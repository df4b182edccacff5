import { ref } from 'vue'
import { mayAct } from '@/runtime/feedback'
import { buttonChanged } from '@/runtime/taps'

/** Long enough for a finger that taps twice out of habit. */
const pause = 500

/**
 * An action that runs once, however often its button is tapped: further taps are ignored until it has ended, and for a
 * moment after. A slow second tap doesn't run what has come where another button was, unless it `onlyLooks`.
 */
export function useAction<Args extends unknown[]>(action: (...args: Args) => unknown, { onlyLooks = false } = {}) {
  const running = ref(false)
  let ended = Number.NEGATIVE_INFINITY
  async function run(...args: Args) {
    if (!(onlyLooks || mayAct()) || running.value || performance.now() - ended < pause) return
    running.value = true
    try {
      await action(...args)
    } finally {
      running.value = false
      ended = performance.now()
      buttonChanged()
    }
  }
  return [run, running] as const
}
