import { getCurrentScope, onScopeDispose } from 'vue'

type Listener = (payload?: any) => void
const listeners = new Map<string, Set<Listener>>()

/** Named events of the whole app. */
export const appEvents = {
  /** Listens until the calling component is gone, or until the function returned is called. */
  on(event: string, listener: Listener) {
    const set = listeners.get(event) ?? new Set()
    listeners.set(event, set.add(listener))
    const off = () => void set.delete(listener)
    if (getCurrentScope()) onScopeDispose(off)
    return off
  },
  emit(event: string, payload?: unknown) {
    for (const listener of [...(listeners.get(event) ?? [])]) listener(payload)
  },
}
