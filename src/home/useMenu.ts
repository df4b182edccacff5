import { ref } from 'vue'
import { storage } from '@/runtime/storage'
import { loadMenu, storedMenu } from './menu'
import { refreshSession } from './refresh'

/** The user's functions: at once those that were read last, then the current ones. */
export function useMenu() {
  const menu = ref(storedMenu())
  const state = ref<'loading' | 'loaded' | 'failed'>('loading')
  async function load() {
    // Without the rights, which an answer may have failed to bring, nothing would seem to be granted.
    const isReady = storage.get('storeRouter') || (await refreshSession())
    const groups = isReady && (await loadMenu())
    if (groups) menu.value = groups
    state.value = groups ? 'loaded' : 'failed'
  }
  return { menu, state, load }
}
