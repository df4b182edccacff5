import { nextTick, onScopeDispose } from 'vue'
import { toast, toasted } from '../feedback'
import { onLeaving } from '../keyboard'
import { isAsking } from '../layers'
import { hasMouse } from '../mouse'
import { type Page, topPage, usePage } from '../pages'
import { vibrate } from './phone'
import { hasPlugin, Phone } from './plugins'
import { alarm } from './sound'

/**
 * The scanner that lies on the counter or is built into a warehouse terminal. It is a keyboard that types what it reads
 * and ends with Enter; or it hands the text to the phone's own side. A scan reaches who listens for it on the page on
 * top, and nothing else: neither the field nor the button that has the focus, and no question. If nobody listens it is
 * answered with the alarm, and told.
 */

interface Listener {
  page: Page
  /** False, or a promise of it, when the scan is refused. */
  heard: (code: string) => unknown
  listens: () => boolean
}
const listeners: Listener[] = []

/**
 * Hears scans while the page is on top and no question lies above it. Sheets don't keep them away. What a page hears
 * itself doesn't reach its parts.
 */
export function onHardwareScan(heard: Listener['heard'], listens = () => true) {
  const listener = { page: usePage(), heard, listens }
  listeners.push(listener)
  onScopeDispose(() => listeners.splice(listeners.indexOf(listener), 1))
}

const codeOf = (text: string) => text.replace(/^(F12)+/, '').trim()
/** Tells the page on top what was scanned. */
function tellScan(text: string) {
  const code = codeOf(text)
  if (!code) return
  const field = document.activeElement
  // A field with a scan button of its own takes what is scanned while it has the focus.
  if (isText(field) && field.closest('[data-scans]')) {
    // The form first has to hear that the keys were taken back: they read the same.
    nextTick().then(() => {
      write(field, code)
      // A form that asks for more isn't done with one field.
      const { form } = field
      if (form?.querySelectorAll('input, textarea').length === 1) form.requestSubmit?.()
    })
    return vibrate()
  }
  hand(code)
}
const beat = 50
/** A page that has just been opened hears what was scanned while it was on its way, however long its code takes. */
const arrival = 1500
const isComing = (page?: Page) => page && !page.component.value && !page.failed.value
const isNew = (page?: Page) => isComing(page) || (page && performance.now() - page.since < arrival)
/** What is typed between two scans, and the key that ended it. */
interface Figure {
  typed: string
  key?: string
}
/** Codes that aren't told yet, and figures whose field isn't there yet. The first goes first. */
const waiting: (string | Figure)[] = []
function hand(what: string | Figure) {
  waiting.push(what)
  // Somebody has to answer it first.
  if (isAsking()) alarm()
  tellWaiting()
}
/** So many of them were passed on. */
let passed = 0
/** For a page that was done when it heard this: the one on top by now hears it, before all that came later. */
export function passScan(code: string) {
  waiting.splice(passed++, 0, code)
  tellWaiting()
}
function tellWaiting() {
  const take = () => {
    waiting.shift()
    passed = Math.max(passed - 1, 0)
  }
  for (let next = waiting[0]; next; next = waiting[0]) {
    if (typeof next === 'object') {
      if (!sought.size) {
        take()
        enter(next)
      }
      return setTimeout(tellWaiting, beat)
    }
    const page = topPage.value
    const listener = listeners.find((one) => one.page === page && one.listens())
    const isFree = !isAsking()
    // It waits for the answer when the scan before has led to the question.
    if (isFree ? !listener && isNew(page) : sought.size) return setTimeout(tellWaiting, beat)
    take()
    if (isFree && listener) {
      vibrate()
      figureFollows(listener.heard(next))
    } else {
      isRefused = true
      if (isFree) {
        alarm()
        toast(`“${next}”没有用到，此处不能扫码`)
      }
    }
  }
}

/** What was scanned and is still looked up. */
const sought = new Set<unknown>()
/**
 * At a computer nobody looks up between a scan, its figure and the next scan. What is typed before this work has ended is
 * meant for the field that is there then.
 */
export async function figureFollows(work: unknown) {
  sought.add(work)
  try {
    isRefused = (await work) === false
    // It may have opened another page, and its field gets the focus in a moment.
    do await new Promise((resolve) => setTimeout(resolve, beat))
    while (isComing(topPage.value))
  } finally {
    sought.delete(work)
  }
}
/** Its figure comes nevertheless, and is meant for nothing that is there, until somebody looks at the screen. */
let isRefused = false
function lookUp() {
  isRefused = false
  // Whoever answers a question goes on with what has led to it.
  if (!isAsking()) sought.clear()
}
/** Until then it stands in a field of its own, on no page. */
const ahead = Object.assign(document.createElement('input'), { inputMode: 'decimal' })
const isAhead = () => Boolean(sought.size || waiting.length || ahead.value || isRefused) && hasMouse()
function handFigure(key?: string) {
  const typed = ahead.value
  ahead.value = ''
  if (typed || key) hand({ typed, key })
}
/** It is corrected there, too. False for keys that change nothing in a figure. */
function editAhead({ key, ctrlKey, metaKey }: KeyboardEvent) {
  const { selectionStart, selectionEnd } = ahead
  const [from, to] = [selectionStart ?? 0, selectionEnd ?? 0]
  const before = Math.max(from - 1, 0)
  if (ctrlKey || metaKey) {
    if (key !== 'a') return false
    ahead.setSelectionRange(0, ahead.value.length)
  } else if (key.length === 1) ahead.setRangeText(key, from, to, 'end')
  else if (key === 'Backspace') ahead.setRangeText('', from === to ? before : from, to, 'end')
  else if (key === 'ArrowLeft') ahead.setSelectionRange(before, before)
  else if (key === 'ArrowRight') ahead.setSelectionRange(to + 1, to + 1)
  else return false
  return true
}
let isEntering = false
/** What was scanned may have led to no figure. */
async function enter({ typed, key }: Figure) {
  const field = document.activeElement
  if (isRefused || !isText(field) || !field.matches(figures)) {
    // Why may still stand there.
    if (typed) toast([toasted(), `“${typed}”没有填入，请核对`].join('\n').trim())
    return alarm()
  }
  if (typed) write(field, typed)
  // A slow hand goes on behind it, also where the same figure stood there and was selected.
  if (!key) return field.setSelectionRange(typed.length, typed.length)
  // The form has to hear of it before it is sent.
  await nextTick()
  isEntering = true
  const isFree = field.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true }))
  if (isFree && key === 'Enter') field.form?.requestSubmit()
  isEntering = false
}

const figures = '[inputmode=decimal]'
type TextField = HTMLInputElement | HTMLTextAreaElement
const isText = (target: EventTarget | null): target is TextField =>
  (target instanceof HTMLInputElement || target instanceof HTMLTextAreaElement) && target.matches(':read-write')
function write(field: TextField, text: string) {
  field.value = text
  field.dispatchEvent(new Event('input', { bubbles: true }))
}

/** After a longer pause another text begins. */
const pause = 300

/**
 * Other figures follow from a figure as soon as it is typed. So the page hears of its keys only when no scanner can have
 * typed them: when the hand rests, or does something else.
 */
let untold: { field: TextField; told: string; text?: string } | undefined
let untoldTimer: ReturnType<typeof setTimeout>
/** Before a key changes the field. */
function hold(field: TextField) {
  // An answer that came meanwhile may have drawn the field anew.
  if (untold?.field === field && untold.text !== undefined) field.value = untold.text
  else untold = { field, told: field.value }
}
function holdInput(event: Event) {
  clearTimeout(untoldTimer)
  if (untold?.field !== event.target || (event as InputEvent).inputType !== 'insertText') untold = undefined
  else {
    event.stopImmediatePropagation()
    untold.text = untold.field.value
    untoldTimer = setTimeout(tellHeld, pause)
  }
}
function tellHeld() {
  if (untold?.text !== undefined) write(untold.field, untold.text)
  untold = undefined
}

/** A hand rests between what it types and a scan; a scanner hardly ever does. */
const rest = 150

/** Keys without a rest between them. */
interface Run {
  text: string
  start: number
  end: number
  /** Puts back what stood in the field before them, and what was selected of it. */
  restore: (scanned: string) => void
}
const textOf = (runs: Run[]) => runs.map(({ text }) => text).join('')
/** Its pace tells a scanner from a hand, whose last keys may be quick. */
const isQuick = ({ text, start, end }: Run) =>
  text.length > 1 && (end - start) / (text.length - 1) <= (text.length < 7 ? 40 : 90)

/** What people sign in with is in their fingers: they type it as fast. */
const known = '[type=password], [autocomplete]:not([autocomplete=off])'

/** Those of the keys, Enter being the last of them, that a scanner has typed. */
function scannedOf(runs: Run[], field?: HTMLElement) {
  if (field?.matches(known)) return []
  // Where nothing can be typed, only a scanner types. And nobody means a figure like this.
  const isCode = !field || (field.matches(figures) && /[a-z]|\d{8}/i.test(textOf(runs)))
  let first = runs.length
  while (first > 0 && isQuick(runs[first - 1]!)) first--
  const found = field && first < runs.length ? runs.slice(first) : isCode ? runs : []
  return textOf(found).length > 2 ? found : []
}

/** A long code that is typed arrives so long after the phone has told it. */
const moment = 2000
/** Some terminals type what they read and tell it to the phone as well: the second time it is the same piece. */
function tellOnce() {
  let scans: { code: string; isTyped: boolean; at: number }[] = []
  return (text: string, isTyped: boolean) => {
    const [code, at] = [codeOf(text), performance.now()]
    scans = scans.filter((scan) => at - scan.at < moment)
    const first = scans.findIndex((scan) => scan.code === code && scan.isTyped !== isTyped)
    if (first >= 0) return scans.splice(first, 1)
    scans.push({ code, isTyped, at })
    return tellScan(code)
  }
}

/** Hears of keys before all others, who listen lower down. */
export function followHardwareScans() {
  const tell = tellOnce()
  let runs: Run[] = []
  let last = Number.NEGATIVE_INFINITY
  let end = Number.NEGATIVE_INFINITY
  let field: HTMLElement | undefined

  function begin({ target, timeStamp }: KeyboardEvent): Run {
    const place = isAhead() ? ahead : (target as HTMLElement)
    field = isText(place) || place.isContentEditable ? place : undefined
    const run = { text: '', start: timeStamp, end: timeStamp }
    // A text with formats can't be put back as a whole.
    if (!isText(place))
      return {
        ...run,
        restore(scanned) {
          if (place.isContentEditable) for (const _character of scanned) document.execCommand('delete')
        },
      }
    const { value, selectionStart, selectionEnd } = place
    return {
      ...run,
      restore() {
        if (value === untold?.told) place.value = value
        else write(place, value)
        untold = undefined
        if (selectionStart !== null) place.setSelectionRange(selectionStart, selectionEnd)
      },
    }
  }

  let timer: ReturnType<typeof setTimeout>
  /** A figure without Enter is whole when the hand rests. */
  function waitForRest() {
    clearTimeout(timer)
    timer = setTimeout(() => (sought.size ? waitForRest() : handFigure()), pause)
  }
  function take(event: KeyboardEvent) {
    event.preventDefault()
    event.stopImmediatePropagation()
  }

  function onKey(event: KeyboardEvent) {
    const { key, timeStamp } = event
    if (isEntering || event.isComposing) return
    const isFigure = key === 'Enter' || key === 'Shift' || /^[\d.]$/.test(key)
    if (!isFigure && !ahead.value) isRefused = false
    if (event.ctrlKey || event.metaKey || event.altKey) {
      if (ahead.value && editAhead(event)) take(event)
      return tellHeld()
    }
    // Who goes elsewhere looks at the screen.
    if (key === 'Escape' || (key === 'Tab' && !ahead.value)) lookUp()
    // What was typed before Tab stands in another field.
    if (timeStamp - last > pause || event.repeat || key === 'Tab') runs = []
    const hasRested = timeStamp - last > rest
    last = timeStamp
    if (key.length === 1 && isText(event.target) && event.target.matches(figures)) hold(event.target)
    if (key.length === 1 || (key === 'Enter' && runs.length)) {
      // A space presses the button that has the focus.
      if (runs.length && key === ' ' && !field) event.preventDefault()
      if (!runs.length || hasRested) runs.push(begin(event))
      const run = runs.at(-1)!
      run.text += key === 'Enter' ? '\n' : key
      run.end = timeStamp
    }
    if ((key.length === 1 ? field === ahead : ahead.value) && editAhead(event)) {
      waitForRest()
      take(event)
    }
    if (key.length > 1 && key !== 'Shift' && key !== 'Enter') tellHeld()
    if (key === 'Tab' && ahead.value) {
      take(event)
      return handFigure(key)
    }
    if (key !== 'Enter') return
    const found = scannedOf(runs, field)
    // Some end a line with two keys.
    const isEcho = !runs.length && timeStamp - end < pause
    runs = []
    if (!found.length && !isEcho) {
      tellHeld()
      // Pressed alone it answers a question.
      if (!(isAsking() ? ahead.value : isAhead())) return
      take(event)
      return handFigure(key)
    }
    take(event)
    end = timeStamp
    if (!found.length) return
    const scanned = textOf(found).trimEnd()
    found[0]!.restore(scanned)
    handFigure()
    tell(scanned, true)
  }
  addEventListener('keydown', onKey, true)
  addEventListener('input', holdInput, true)
  for (const end of ['pointerdown', 'change', 'focusout']) addEventListener(end, tellHeld, true)
  // The browser's own buttons press nothing on the page.
  onLeaving(tellHeld)
  addEventListener('pointerdown', lookUp)
  if (hasPlugin('Phone')) Phone.addListener('scan', ({ code }) => tell(code, false))
}
