import { watch } from 'vue'
import { commitTyped } from './keyboard'
import { closeLayer } from './layers'
import { goBack, stack, topPage, typedOn } from './pages'

/**
 * Called for the phone's back key and the browser's back button. Closes the uppermost sheet or question if there is
 * one, otherwise pages. False when nothing is left to close.
 */
export function requestBack(delta = 1) {
  commitTyped()
  return closeLayer() || leavePage(delta)
}

let asksToLeave = false
/**
 * Closes pages, for the page's own back button, or does `go` in place of that. Asks first when something typed would be
 * lost. A page may refuse with `onBackPress`.
 */
export function leavePage(delta = 1, go?: () => void) {
  const top = topPage.value
  if ([...(top?.hooks.back ?? [])].some((keeps) => keeps())) return true
  const leave = go ?? (() => goBack(delta))
  const [typed] = (go ? stack : stack.slice(-delta)).flatMap(typedOn)
  if (!typed && !go && (stack.length < 2 || top?.options.isQuit)) return false
  if (!typed) leave()
  else if (!asksToLeave) {
    asksToLeave = true
    // A save may close the page before the question is answered, and with it the question.
    const end = watch(topPage, closeLayer)
    typed.asks().then((leaves) => {
      end()
      asksToLeave = false
      if (leaves && top === topPage.value) leave()
    })
  }
  return true
}
