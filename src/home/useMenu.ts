import { ref } from 'vue'
import { loadMenu, storedMenu } from './menu'

/** The user's functions: at once those that were read last, then the current ones. */
export function useMenu() {
  const menu = ref(storedMenu())
  const state = ref<'loading' | 'loaded' | 'failed'>('loading')
  async function load() {
    const groups = await loadMenu()
    if (groups) menu.value = groups
    state.value = groups ? 'loaded' : 'failed'
  }
  return { menu, state, load }
}
