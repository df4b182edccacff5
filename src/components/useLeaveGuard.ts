import { onTyped, usePage } from '@/runtime/pages'
import { askLeave } from './askAct'

/**
 * Asks before the user leaves typed work. A page that closes itself after saving isn't asked about.
 *
 * - `keeps` gives what is stored of it. After a reload the function returned gives that back, once.
 * - `serves`: the page only serves its opener, such as a goods picker. It comes back with that; see `useReopening`.
 * - `isUnanswered`: the work was sent and had no answer. The question says so.
 */
export function useLeaveGuard<Kept extends object>(
  isChanged: () => boolean,
  keeps?: () => Kept | undefined,
  { serves, isUnanswered }: { serves?: true; isUnanswered?: () => boolean } = {},
) {
  onTyped({ isChanged, keeps, serves, asks: () => askLeave(isUnanswered?.()) })
  const page = keeps && usePage()
  return function restored() {
    if (!page) return undefined
    const typed = page.restored as Kept | undefined
    page.restored = undefined
    return typed
  }
}
