import { ref } from 'vue'
import { coverScreen } from '@/runtime/taps'

/** An action that runs once at a time, for a button: further taps are ignored until it has ended. `running` says so. */
export function useAction<Args extends unknown[]>(action: (...args: Args) => unknown) {
  const running = ref(false)
  async function run(...args: Args) {
    if (running.value) return
    running.value = true
    coverScreen()
    try {
      await action(...args)
    } finally {
      running.value = false
    }
  }
  return [run, running] as const
}
