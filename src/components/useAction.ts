import { ref } from 'vue'

/** Long enough for a finger that taps twice out of habit. */
const pause = 500
/** And long enough for a slow one. */
const slowPause = 1500

/**
 * An action that runs once, however often its button is tapped: further taps are ignored until it has ended, and the same
 * ones for a moment after. Where it `adds` something, which it tells by giving something, that moment is longer.
 */
export function useAction<Args extends unknown[]>(action: (...args: Args) => unknown, { adds = false } = {}) {
  const running = ref(false)
  let last: unknown[] | undefined
  let rested = 0
  async function run(...args: Args) {
    // A listener that asks for nothing gets the event all the same.
    const given = args.slice(0, action.length)
    const isSame = last?.every((one, place) => one === given[place])
    if (running.value || (isSame && performance.now() < rested)) return
    running.value = true
    last = given
    let rest = pause
    try {
      if ((await action(...args)) && adds) rest = slowPause
    } finally {
      running.value = false
      rested = performance.now() + rest
    }
  }
  return [run, running] as const
}
