import { ref } from 'vue'

/**
 * A hurried thumb taps twice, and a page, a sheet or another button may have come under it since the first tap:
 * - Taps in one place are one gesture until the thumb has rested.
 * - A gesture books, deletes and sends nothing but what it began on.
 * - What has just come is neither chosen from nor switched, opened or closed by it.
 * - What has come under the thumb takes no tap at all before it could be seen.
 *
 * Scrolling, typing and taps elsewhere go on.
 */

/** So long the thumb rests between two gestures. */
const rest = 800
/** The second tap of a trembling thumb comes within this time after the first. */
const doubleTap = 450
/** What came less than that before a tap wasn't seen. */
const sight = 300
/** Who is on the way back through several pages taps quickly, and chooses nothing. */
const wayBack = '[aria-label="返回"]'
/** It neither is chosen nor switches anything. */
const plain = 'button:not([role])'
/** How far the thumb strays between two taps. */
const reach = 40

const none = {
  /** Its latest tap, and how long the thumb had rested before. */
  at: Number.NEGATIVE_INFINITY,
  pause: Number.POSITIVE_INFINITY,
  /** Nothing had come of the tap before. */
  isRepeated: false,
  /** The latest tap that counted, at first the one that began it: when, where, on what, and what that was called. */
  counted: Number.NEGATIVE_INFINITY,
  x: Number.NEGATIVE_INFINITY,
  y: 0,
  target: null as Element | null,
  name: '',
  /** The sheet that it was a button of. */
  sheet: null as Element | null,
  /** What it began on is still there. */
  isMeant: true,
}
let gesture = none
/** The tap that is being handled, until it has booked something. */
let tap: 'meant' | 'hasty' | undefined
let changed = Number.NEGATIVE_INFINITY

/** Something came or went by itself, wherever the thumb was going; the app covers the screen for a moment. */
export const isCovered = ref(false)
let timer: ReturnType<typeof setTimeout>

/** Tells that another button may stand where the last one was tapped. */
export function buttonChanged() {
  changed = performance.now()
}

/** Tells that a page or a layer has come or gone. */
export function screenChanged(isUncovered = false) {
  buttonChanged()
  if (!isUncovered) gesture = { ...gesture, isMeant: false }
  if (changed - gesture.at < doubleTap) return
  isCovered.value = true
  clearTimeout(timer)
  timer = setTimeout(() => {
    isCovered.value = false
  }, sight)
}

/** Whatever books, deletes or sends asks this first, before it waits for anything: only then is the tap known. */
export function mayAct() {
  if (tap === 'hasty') return false
  trustTap()
  return true
}

/** What was read right before, in a menu, is meant. */
export function trustTap() {
  tap = undefined
}

const isNear = ({ clientX, clientY }: MouseEvent) => Math.hypot(clientX - gesture.x, clientY - gesture.y) <= reach
const isOne = (target: Element | null, other: Element | null) => target?.contains(other) || other?.contains(target)

/** What the thumb is on. */
function aim(event: MouseEvent) {
  const { clientX: x, clientY: y, timeStamp: counted } = event
  const target = (event.target as Element).closest('button') ?? (event.target as Element)
  // At work a button may have no name.
  const name = target.textContent || (target === gesture.target ? gesture.name : '')
  return { x, y, counted, target, name, sheet: target.matches(plain) ? target.closest('.van-popup') : null }
}

/** The thumb comes down, maybe on a button that takes no tap just now. */
function follow(event: MouseEvent) {
  const at = event.timeStamp
  if (!isNear(event)) {
    gesture = { ...none, ...aim(event), at }
    return
  }
  // Who has tapped in vain has to see first what has come.
  const restsSince = gesture.isRepeated ? Math.max(gesture.at, changed) : gesture.at
  const { counted } = gesture
  const begun = at - restsSince < rest ? gesture : { ...aim(event), counted, isMeant: true }
  gesture = { ...begun, at, pause: at - gesture.at, isRepeated: changed < gesture.at }
}

function isStray({ timeStamp }: MouseEvent) {
  const { at, pause, counted, x, y, target } = gesture
  // One tap is reported twice, for a label and for its box.
  if (counted >= at) return false
  const hasChanged = changed > counted
  if (pause < doubleTap) return hasChanged || !isOne(target, document.elementFromPoint(x, y))
  return hasChanged && timeStamp - changed < sight
}

function count(event: MouseEvent) {
  const { target, name, sheet, isMeant } = gesture
  const aimed = aim(event)
  // Whoever closes a sheet by its button knows which one lies below, and often goes on with that.
  const isKnown = sheet && isMeant && !sheet.contains(aimed.target) && aimed.target.matches(plain)
  const isSame = !target || (aimed.target === target ? aimed.name === name : isOne(target, aimed.target))
  gesture = { ...gesture, ...aimed, isMeant: Boolean(isMeant && isSame) }
  tap = gesture.isMeant ? 'meant' : 'hasty'
  setTimeout(trustTap)
  if (tap === 'hasty' && aimed.counted - changed < rest && !isKnown && !aimed.target.matches(wayBack)) swallow(event)
}

function swallow(event: MouseEvent) {
  event.preventDefault()
  event.stopImmediatePropagation()
}

export function guardTaps() {
  const look = (event: MouseEvent) => {
    // A key or the app itself can click, too.
    if (!event.isTrusted || !event.detail) return
    // The finger has strayed since it came down, on a wide button.
    if (!isNear(event)) follow(event)
    if (isStray(event)) swallow(event)
    else if (event.type === 'click') count(event)
  }
  addEventListener('pointerdown', follow, true)
  // The first of the two would move the focus, and open the keyboard.
  addEventListener('mousedown', look, true)
  addEventListener('click', look, true)
  // Who has typed something since then, has scrolled or was elsewhere, has seen what is there.
  const forget = () => {
    gesture = none
  }
  addEventListener('input', forget)
  addEventListener('pointercancel', forget)
  addEventListener('pointermove', (event) => isNear(event) || forget())
}
