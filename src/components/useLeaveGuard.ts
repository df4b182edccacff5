import { giveUp, onTyped, usePage } from '@/runtime/pages'
import { askLeave } from './askAct'

/**
 * Asks before the user leaves typed work. A page that closes itself after saving isn't asked about.
 *
 * - `keeps` gives what is stored of it. After a reload the function returned gives that back, once. A page that has
 *   waited for its record hands over how it puts that back, and closes if it can't.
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
  return function restored(putBack?: (kept: Kept) => void) {
    const kept = page?.restored as Kept | undefined
    if (!page || !kept) return undefined
    page.restored = undefined
    try {
      putBack?.(kept)
      // Leaving the page asks this. If it failed, nobody could leave.
      if (putBack) isChanged()
      return kept
    } catch (error) {
      return void giveUp(page, error)
    }
  }
}
