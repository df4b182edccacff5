import { App } from '@capacitor/app'
import { Capacitor } from '@capacitor/core'
import { watch } from 'vue'
import { requestBack } from './back'
import { formatUrl, openUrl, stack } from './pages'

/** Longer addresses are not shown: a page that was opened with a whole bill would not fit. */
const longestAddress = 2000

const address = (index: number) => {
  const page = stack[index]
  const url = page && index > 0 ? `#${formatUrl(page)}` : '#/'
  return url.length > longestAddress ? `#/${page?.path}` : url
}

/**
 * Keeps the browser's history as deep as the page stack, so that its back button closes pages. Going back in the
 * history takes the browser a moment; what changes meanwhile is caught up with when it has arrived.
 */
export function followHistory() {
  let depth = 1
  let travelling = false

  const sync = () => {
    if (travelling || stack.length === 0) return
    if (depth > stack.length) {
      travelling = true
      history.go(stack.length - depth)
      return
    }
    for (; depth < stack.length; depth++) history.pushState({ depth: depth + 1 }, '', address(depth))
    history.replaceState({ depth }, '', address(depth - 1))
  }

  addEventListener('popstate', ({ state }) => {
    const arrived: number | undefined = state?.depth
    if (arrived === undefined) {
      depth++
      openUrl(location.hash.slice(1))
    } else {
      const steps = depth - arrived
      depth = arrived
      if (!travelling && steps > 0 && !requestBack(steps)) return history.back()
      travelling = false
    }
    sync()
  })
  // One entry more, so that the way back also closes what lies over the first page.
  if (history.state) history.replaceState({ depth }, '')
  else {
    history.replaceState({ depth: 0 }, '')
    history.pushState({ depth }, '')
  }
  watch(() => stack.map((page) => page.id), sync, { flush: 'post' })
}

/** The back key of Android, and the swipe from the left edge on iOS. */
export function followPhoneKeys() {
  if (!Capacitor.isNativePlatform()) return
  App.addListener('backButton', () => {
    if (!requestBack()) App.exitApp()
  })
  if (Capacitor.getPlatform() !== 'ios') return
  let start: Touch | undefined
  addEventListener('touchstart', ({ touches }) => {
    start = touches.length === 1 && touches[0] && touches[0].clientX < 24 ? touches[0] : undefined
  })
  addEventListener('touchend', ({ changedTouches: [end] }) => {
    if (start && end && end.clientX - start.clientX > 80 && Math.abs(end.clientY - start.clientY) < 60) requestBack()
    start = undefined
  })
}
