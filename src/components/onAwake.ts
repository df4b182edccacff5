import { onScopeDispose, ref, watch } from 'vue'
import { usePage } from '@/runtime/pages'
import { useStore } from '@/store'

/** Calls the hook when the phone is unlocked, the app comes back to the front, or the network is back. */
export function onAwake(hook: () => unknown) {
  const page = usePage()
  const isSeen = ref(true)
  const update = () => {
    isSeen.value = !document.hidden
  }
  document.addEventListener('visibilitychange', update)
  onScopeDispose(() => document.removeEventListener('visibilitychange', update))
  watch(
    () => isSeen.value && useStore().NetworkConnected,
    (isBack) => isBack && page.isOnTop && hook(),
  )
}
