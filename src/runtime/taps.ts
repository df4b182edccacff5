import { ref } from 'vue'

/**
 * A hurried thumb taps twice, and a page, a sheet or another button may have come under it since the first tap. Taps
 * that were meant for what stood there before are swallowed. Scrolling, typing and taps elsewhere go on.
 */

/** The second tap comes within this time after the first. */
const doubleTap = 450
/** What appears later than that must have been there for a moment, or nobody can mean it. */
const sight = 300
/** How far the thumb strays between two taps. */
const reach = 40
/** One tap may be reported twice, for a label and for its box. */
const sameTap = 40

const none = { x: Number.NEGATIVE_INFINITY, y: 0, at: Number.NEGATIVE_INFINITY, target: null as Element | null }
let last = none
/** The latest tap, whether it was swallowed or not: who goes on tapping as fast still means the first button. */
let tapped = Number.NEGATIVE_INFINITY
let changed = Number.NEGATIVE_INFINITY

/** Something came or went by itself, wherever the thumb was going; the app covers the screen for a moment. */
export const isCovered = ref(false)
let timer: ReturnType<typeof setTimeout>

/** Tells that another button may stand where the last one was tapped. */
export function buttonChanged() {
  changed = performance.now()
}

/** Tells that a page or a layer has come or gone. */
export function screenChanged() {
  buttonChanged()
  if (changed - last.at < doubleTap) return
  isCovered.value = true
  clearTimeout(timer)
  timer = setTimeout(() => {
    isCovered.value = false
  }, sight)
}

function isStray({ clientX, clientY, timeStamp }: MouseEvent) {
  const since = timeStamp - Math.max(last.at, tapped)
  if (Math.hypot(clientX - last.x, clientY - last.y) > reach) return false
  if (since < sameTap) return isReplaced()
  const hasChanged = changed > last.at
  if (since < doubleTap) return hasChanged || isReplaced()
  return hasChanged && timeStamp - changed < sight
}

/** What was tapped before is gone, or lies below something else. */
function isReplaced() {
  const { target, x, y } = last
  const found = document.elementFromPoint(x, y)
  return !target?.contains(found) && !found?.contains(target)
}

export function guardTaps() {
  const look = (event: MouseEvent) => {
    // A key or the app itself can click, too.
    if (!event.isTrusted || !event.detail) return
    if (isStray(event)) {
      event.preventDefault()
      event.stopImmediatePropagation()
      if (event.type === 'click') tapped = event.timeStamp
    } else if (event.type === 'click')
      last = { x: event.clientX, y: event.clientY, at: event.timeStamp, target: event.target as Element }
  }
  // The first of the two would move the focus, and open the keyboard.
  addEventListener('mousedown', look, true)
  addEventListener('click', look, true)
  // Who has typed something since then has seen what is there.
  addEventListener('input', () => {
    last = none
  })
}
