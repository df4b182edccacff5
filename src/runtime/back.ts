import { settleTyped } from './keyboard'
import { closeLayer } from './layers'
import { goBack, stack, topPage, typedOn } from './pages'

/**
 * The user wants to go back. What lies above the page closes first, then the page may keep itself open,
 * then pages close. False when there is nothing left to close.
 */
export function requestBack(delta = 1) {
  settleTyped()
  return closeLayer() || leavePage(delta)
}

let isAsking = false
/**
 * The same from the page's own controls, which nothing covers; also to somewhere else than the pages below. Whatever was
 * typed on any page that closes is asked about, once.
 */
export function leavePage(delta = 1, go?: () => void) {
  const top = topPage.value
  if ([...(top?.hooks.back ?? [])].some((keeps) => keeps())) return true
  const leave = go ?? (() => goBack(delta))
  const [typed] = (go ? stack : stack.slice(-delta)).flatMap(typedOn)
  if (!typed && !go && (stack.length < 2 || top?.options.isQuit)) return false
  if (!typed) leave()
  else if (!isAsking) {
    isAsking = true
    typed
      .asks()
      .then((leaves) => leaves && leave())
      .finally(() => {
        isAsking = false
      })
  }
  return true
}
