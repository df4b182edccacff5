import { ref } from 'vue'
import { storage } from '@/runtime/storage'
import { loadMenu, storedMenu } from './menu'
import { refreshSession } from './refresh'

/** The user's menu: the stored one at first, then the current one. */
export function useMenu() {
  const menu = ref(storedMenu())
  const state = ref<'loading' | 'loaded' | 'failed'>('loading')
  async function load() {
    // The menu is filtered by the rights, which may not have been read yet.
    const isReady = storage.get('storeRouter') || (await refreshSession())
    const groups = isReady && (await loadMenu())
    if (groups) menu.value = groups
    state.value = groups ? 'loaded' : 'failed'
  }
  return { menu, state, load }
}
