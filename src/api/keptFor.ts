import { storage } from '@/runtime/storage'
import { backendNow } from './clock'
import { sender, type Unanswered } from './once'

declare module '@/runtime/storage' {
  interface Stored {
    /** What was sent without an answer, by who has sent it and what it is about. Orders were the first of it. */
    sentOrders: Record<string, Unanswered<object, any>>
  }
}

/** Money that was on its way when a shop closed is asked about after the weekend, too. */
const isFresh = ({ since }: Unanswered) => backendNow() - since < 4 * 86_400_000

/**
 * Keeps what `once` sends beyond its page, and beyond the next login: whoever comes back to the same, on whichever road, is
 * asked what became of it.
 */
export function keptFor<Sent extends object, Note>(...about: unknown[]) {
  const key = JSON.stringify([sender(), ...about])
  return {
    get last() {
      const last = storage.get('sentOrders')?.[key]
      return last && isFresh(last) ? (last as Unanswered<Sent, Note>) : undefined
    },
    set last(unanswered) {
      const { [key]: _last, ...others } = storage.get('sentOrders') ?? {}
      const fresh = Object.entries(others).filter(([, one]) => isFresh(one))
      storage.set('sentOrders', { ...Object.fromEntries(fresh), ...(unanswered && { [key]: unanswered }) })
    },
  }
}
