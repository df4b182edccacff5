import { onTyped, usePage } from '@/runtime/pages'
import { askLeave } from './askAct'

/**
 * Asks before typed work is left behind. Pages that close themselves after a save aren't asked. What it `keeps` is still
 * there after the app was loaded again: `restored()` hands it over, once, to be put on the page when that is ready. A page
 * that `serves` the one that opened it comes back with that: see `useReopening`. The question says so when the work was sent
 * and `isUnanswered`.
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
