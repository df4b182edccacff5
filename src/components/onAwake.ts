import { onScopeDispose, ref, watch } from 'vue'
import { usePage } from '@/runtime/pages'
import { useStore } from '@/store'

/** Each time somebody looks at the page again whose phone was locked, perhaps over night, or had no network. */
export function onAwake(hook: () => unknown) {
  const page = usePage()
  const isSeen = ref(true)
  const look = () => {
    isSeen.value = !document.hidden
  }
  document.addEventListener('visibilitychange', look)
  onScopeDispose(() => document.removeEventListener('visibilitychange', look))
  watch(
    () => isSeen.value && useStore().NetworkConnected,
    (isBack) => isBack && page.isOnTop && hook(),
  )
}
