import { getCurrentScope, onScopeDispose } from 'vue'

type Listener = (payload?: any) => void

/** Named events. */
export class Emitter {
  private listeners = new Map<string, Set<Listener>>()

  /** Listens until the calling component is gone, or until the function returned is called. */
  on(event: string, listener: Listener) {
    const set = this.listeners.get(event) ?? new Set()
    this.listeners.set(event, set.add(listener))
    const off = () => void set.delete(listener)
    if (getCurrentScope()) onScopeDispose(off)
    return off
  }

  emit(event: string, payload?: unknown) {
    for (const listener of [...(this.listeners.get(event) ?? [])]) listener(payload)
  }

  hears(event: string) {
    return Boolean(this.listeners.get(event)?.size)
  }
}

/** Events of the whole app. */
export const appEvents = new Emitter()
