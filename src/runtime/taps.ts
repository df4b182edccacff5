import { ref } from 'vue'

/**
 * A hurried thumb taps twice, and a page, a sheet or another button may have come under it since the first tap. Taps
 * that were meant for what stood there before are swallowed. Scrolling, typing and taps elsewhere go on.
 */

/** The second tap comes within this time after the first. */
const doubleTap = 450
/** Where somebody waits for an answer, it may come later. What has lain there for this long was read. */
const reading = 800
/** What appears later than that must have been there for a moment, or nobody can mean it. */
const sight = 300
/** How far the thumb strays between two taps. */
const reach = 40
/** One tap may be reported twice, for a label and for its box. */
const sameTap = 40

/** Where nobody has tapped. */
const none = {
  x: Number.NEGATIVE_INFINITY,
  y: 0,
  at: Number.NEGATIVE_INFINITY,
  target: null as Element | null,
  name: '',
}
let last = none
/** While a tap is handled that may still have been meant for what stood there before. */
let hasty = false
/** The latest tap, whether it was swallowed or not: who goes on tapping as fast still means the first button. */
let tapped = Number.NEGATIVE_INFINITY
let changed = Number.NEGATIVE_INFINITY
/** When a page last came or went, or a layer came. */
let moved = Number.NEGATIVE_INFINITY
/** When a layer last went: what lies below it was seen before. */
let uncovered = Number.NEGATIVE_INFINITY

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
  if (isUncovered) uncovered = changed
  else moved = changed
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
/** At work a button may have no name. */
const isRenamed = (target: Element, name: string) =>
  target === last.target && Boolean(name && last.name) && name !== last.name

/**
 * Whatever books, deletes or sends asks this first, before it waits for anything: only then is the tap known. It does
 * nothing when something else was there just before. Who then taps again, and not as fast, has seen what is there now.
 */
export function mayAct() {
  if (hasty) buttonChanged()
  return !hasty
}

/** What was read right before, in a menu, is meant. */
export function trustTap() {
  hasty = false
}

function remember({ clientX: x, clientY: y, timeStamp: at, target: element }: MouseEvent) {
  const target = (element as Element).closest('button') ?? (element as Element)
  const name = target.textContent ?? ''
  // The answer may have been slow, too: what it brought has to be seen first.
  const isNear = Math.hypot(x - last.x, y - last.y) <= reach && at - Math.max(last.at, tapped, changed) < reading
  const isAnother = uncovered < last.at && (isReplaced() || isRenamed(target, name))
  hasty = isNear && (moved >= last.at || isAnother)
  last = { x, y, at, target, name }
  setTimeout(() => {
    hasty = false
  })
}

export function guardTaps() {
  const look = (event: MouseEvent) => {
    // A key or the app itself can click, too.
    if (!event.isTrusted || !event.detail) return
    if (isStray(event)) {
      event.preventDefault()
      event.stopImmediatePropagation()
      if (event.type === 'click') tapped = event.timeStamp
    } else if (event.type === 'click') remember(event)
  }
  // The first of the two would move the focus, and open the keyboard.
  addEventListener('mousedown', look, true)
  addEventListener('click', look, true)
  // Who has typed something since then, has scrolled or was elsewhere, has seen what is there.
  const forget = () => {
    last = none
  }
  addEventListener('input', forget)
  addEventListener('pointercancel', forget)
  addEventListener('pointermove', ({ clientX, clientY }) => {
    if (Math.hypot(clientX - last.x, clientY - last.y) > reach) forget()
  })
}
