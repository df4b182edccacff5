import { closeLayer } from './layers'
import { goBack, stack, topPage } from './pages'

/**
 * The user wants to go back. What lies above the page closes first, then the page may keep itself open,
 * then pages close. False when there is nothing left to close.
 */
export function requestBack(delta = 1) {
  return closeLayer() || leavePage(delta)
}

/** The same from the page's own controls, which nothing covers; also to somewhere else than the pages below. */
export function leavePage(delta = 1, go?: () => void) {
  const proceed = go ?? (() => goBack(delta))
  const keepers = [...(topPage.value?.hooks.back ?? [])].reverse()
  if (keepers.some((keeps) => keeps(proceed))) return true
  if (!go && (stack.length < 2 || topPage.value?.options.isQuit)) return false
  proceed()
  return true
}
