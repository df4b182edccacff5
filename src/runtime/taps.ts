import { ref } from 'vue'

/**
 * A hurried thumb taps twice, and a page, a sheet or another button may have come under it since the first tap. Taps
 * that were meant for what stood there before are swallowed. Scrolling, typing and taps elsewhere go on.
 */

/** The second tap comes within this time after the first. */
const doubleTap = 450
/** Taps in one place are one gesture until the thumb has rested for so long. */
const rest = 800
/** What appears later than that must have been there for a moment, or nobody can mean it. */
const sight = 300
/** How far the thumb strays between two taps. */
const reach = 40

/** Where nobody has tapped. */
const none = {
  x: Number.NEGATIVE_INFINITY,
  y: 0,
  at: Number.NEGATIVE_INFINITY,
  target: null as Element | null,
}
/** The latest tap that counted. */
let last = none
const noRow = {
  ...none,
  /** When the gesture began, and what its target was called. */
  since: Number.NEGATIVE_INFINITY,
  name: '',
  /** Between its latest two taps. */
  pause: Number.POSITIVE_INFINITY,
  /** Nothing had come of the tap before. */
  isRepeated: false,
}
/** The gesture to which the latest tap belongs, also one on a button that takes none just now, and what lay there first. */
let row = noRow
/** The tap that is being handled. What is "hasty" may still have been meant for what lay there before. */
let tap: 'meant' | 'acts' | 'hasty' | undefined
let changed = Number.NEGATIVE_INFINITY
/** When a page last came or went, or a layer came. */
let moved = Number.NEGATIVE_INFINITY
/** When a choice last closed its sheet: what lies below was seen before. */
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
  if (!isUncovered) moved = changed
  else if (tap === 'meant') uncovered = changed
  if (changed - last.at < doubleTap) return
  isCovered.value = true
  clearTimeout(timer)
  timer = setTimeout(() => {
    isCovered.value = false
  }, sight)
}

type Place = Pick<MouseEvent, 'clientX' | 'clientY'>
const isNear = ({ clientX, clientY }: Place, { x, y }: typeof none) => Math.hypot(clientX - x, clientY - y) <= reach

/** What was tapped then is gone, or lies below something else. */
function isReplaced({ target, x, y }: typeof none) {
  const found = document.elementFromPoint(x, y)
  return !target?.contains(found) && !found?.contains(target)
}

function isStray(event: MouseEvent) {
  if (!isNear(event, last)) return false
  // One tap is reported twice, for a label and for its box.
  if (last.at >= row.at) return isReplaced(last)
  const hasChanged = changed > last.at
  if (row.pause < doubleTap) return hasChanged || isReplaced(last)
  return hasChanged && event.timeStamp - changed < sight
}

/**
 * Whatever books, deletes or sends asks this first, before it waits for anything: only then is the tap known. A row of
 * taps does nothing but what it began with. Whoever lets the thumb rest has seen what is there now.
 */
export function mayAct() {
  if (tap === 'hasty') return false
  if (tap) tap = 'acts'
  return true
}

/** What was read right before, in a menu, is meant. */
export function trustTap() {
  tap = undefined
}

const buttonAt = ({ target }: Event) => (target as Element).closest('button') ?? (target as Element)

/** The thumb comes down. */
function follow(event: MouseEvent) {
  const { clientX: x, clientY: y, timeStamp: at } = event
  const isAgain = isNear(event, row)
  const pause = isAgain ? at - row.at : Number.POSITIVE_INFINITY
  // Who has tapped in vain has to see first what has come.
  const goesOn = pause < rest || (isAgain && row.isRepeated && at - changed < rest)
  const isRepeated = isAgain && changed < row.at
  row = { ...(goesOn ? row : begin(event)), x, y, at, pause, isRepeated }
}
function begin(event: MouseEvent) {
  const target = buttonAt(event)
  // At work a button may have no name.
  return { since: event.timeStamp, target, name: target.textContent || (target === row.target ? row.name : '') }
}

function remember(event: MouseEvent) {
  const { clientX: x, clientY: y, timeStamp: at } = event
  const target = buttonAt(event)
  // The finger has strayed since it came down, on a wide button.
  if (row === noRow) follow(event)
  const isSeen = uncovered >= row.since
  const isAnother = isReplaced(row) || (target === row.target && target.textContent !== row.name)
  tap = moved >= Math.max(row.since, uncovered) || (isAnother && !isSeen) ? 'hasty' : 'meant'
  if (isSeen && tap === 'meant') row = { ...row, ...begin(event) }
  last = { x, y, at, target }
  setTimeout(() => {
    tap = undefined
  })
}

export function guardTaps() {
  const look = (event: MouseEvent) => {
    // A key or the app itself can click, too.
    if (!event.isTrusted || !event.detail) return
    if (isStray(event)) {
      event.preventDefault()
      event.stopImmediatePropagation()
    } else if (event.type === 'click') remember(event)
  }
  addEventListener('pointerdown', follow, true)
  // The first of the two would move the focus, and open the keyboard.
  addEventListener('mousedown', look, true)
  addEventListener('click', look, true)
  // Who has typed something since then, has scrolled or was elsewhere, has seen what is there.
  const forget = () => {
    last = none
    row = noRow
  }
  addEventListener('input', forget)
  addEventListener('pointercancel', forget)
  addEventListener('pointermove', (event) => isNear(event, row) || forget())
}
