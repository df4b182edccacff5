import { dismissOverlay } from './feedback'
import { goBack, stack, topPage } from './pages'

/**
 * The user wants to go back. What lies above the page closes first, then the page may keep itself open,
 * then pages close. False when there is nothing left to close.
 */
export function requestBack(delta = 1) {
  return dismissOverlay() || leave(delta)
}

let left = Number.NEGATIVE_INFINITY

/** The same from the page's own controls, which nothing covers; also to somewhere else than the pages below. */
export function leavePage(delta = 1, go?: () => void) {
  // A second tap meets the arrow of the page below, which is still sliding into place.
  if (performance.now() - left < 300) return true
  left = performance.now()
  return leave(delta, go)
}

function leave(delta: number, go?: () => void) {
  const proceed = go ?? (() => goBack(delta))
  const keepers = [...(topPage.value?.hooks.back ?? [])].reverse()
  if (keepers.some((keeps) => keeps(proceed))) return true
  if (!go && stack.length < 2) return false
  proceed()
  return true
}
