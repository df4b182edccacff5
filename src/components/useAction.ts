import { ref } from 'vue'
import { coverScreen } from '@/runtime/taps'

/** Runs a button's action once at a time. Gives the function to call, and a ref that is true while it runs. */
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
