import { nextTick, onScopeDispose } from 'vue'
import { isAsking } from '../layers'
import { type Page, topPage, usePage } from '../pages'
import { vibrate } from './phone'
import { hasPlugin, Phone } from './plugins'
import { alarm } from './sound'

/**
 * The scanner that lies on the counter or is built into a warehouse terminal. It is a keyboard that types what it reads
 * and ends with Enter; or it hands the text to the phone's own side. A scan reaches who listens for it on the page on
 * top, and nothing else: neither the field nor the button that has the focus, and no question. If nobody listens it is
 * answered with the alarm.
 */

interface Listener {
  page: Page
  heard: (code: string) => unknown
  listens: () => boolean
}
const listeners: Listener[] = []

/** Hears scans while the page is on top and no question lies above it. Sheets don't keep them away. */
export function onHardwareScan(heard: Listener['heard'], listens = () => true) {
  const listener = { page: usePage(), heard, listens }
  listeners.push(listener)
  onScopeDispose(() => listeners.splice(listeners.indexOf(listener), 1))
}

const codeOf = (text: string) => text.replace(/^(F12)+/, '').trim()
/** Tells the page on top what was scanned. */
export function tellScan(text: string) {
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
/** A page that has just been opened hears what was scanned while it was on its way. */
const arrival = 1500
/** What isn't told yet. The first goes first. */
const waiting: string[] = []
function hand(code: string) {
  waiting.push(code)
  tellWaiting()
}
function tellWaiting() {
  for (let code = waiting[0]; code; code = waiting[0]) {
    const page = topPage.value
    const listener = listeners.filter((one) => one.page === page && one.listens()).pop()
    const isFree = !isAsking()
    if (isFree && !listener && page && performance.now() - page.since < arrival) return setTimeout(tellWaiting, beat)
    waiting.shift()
    if (isFree && listener) {
      vibrate()
      listener.heard(code)
    } else alarm()
  }
}

type TextField = HTMLInputElement | HTMLTextAreaElement
const isText = (target: EventTarget | null): target is TextField =>
  (target instanceof HTMLInputElement || target instanceof HTMLTextAreaElement) && target.matches(':read-write')
function write(field: TextField, text: string) {
  field.value = text
  field.dispatchEvent(new Event('input', { bubbles: true }))
}

/** After a longer pause another text begins. */
const pause = 300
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
/** The keys of a scanner that stumbles come as fast before it does. */
const isQuick = ({ text, start, end }: Run) => text.length > 1 && (end - start) / (text.length - 1) <= 60

/** What people sign in with is in their fingers: they type it as fast. */
const known = '[type=password], [autocomplete]:not([autocomplete=off])'
/** In a field its pace tells a scanner from a hand. What a hand has typed right before makes short codes less sure. */
function isScanned(runs: Run[], end: number, field: HTMLElement, isAfterHand: boolean) {
  const text = textOf(runs)
  if (text.length < 2 || field.matches(known)) return false
  // Nobody means a figure like this.
  if (field.inputMode === 'decimal' && /[a-z]|\d{8}/i.test(text)) return true
  const short = isAfterHand ? 30 : 60
  return (end - runs[0]!.start) / text.length <= (text.length < 6 ? short : 90)
}

/** Those of the keys before Enter that a scanner has typed. */
function scannedOf(runs: Run[], end: number, field?: HTMLElement) {
  // Where nothing can be typed, only a scanner types.
  if (!field) return textOf(runs).length < 2 ? [] : runs
  let first = runs.length - 1
  while (first > 0 && isQuick(runs[first - 1]!)) first--
  if (first > 0 && isScanned(runs.slice(first), end, field, true)) return runs.slice(first)
  return runs.length && isScanned(runs, end, field, false) ? runs : []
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

/** Comes before all others who follow the keys. */
export function followHardwareScans() {
  const tell = tellOnce()
  let runs: Run[] = []
  let last = Number.NEGATIVE_INFINITY
  let end = Number.NEGATIVE_INFINITY
  let field: HTMLElement | undefined

  function begin({ target, timeStamp }: KeyboardEvent): Run {
    const place = target as HTMLElement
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
        write(place, value)
        if (selectionStart !== null) place.setSelectionRange(selectionStart, selectionEnd)
      },
    }
  }

  function onKey(event: KeyboardEvent) {
    const { key, timeStamp } = event
    if (event.isComposing || event.ctrlKey || event.metaKey || event.altKey) return
    // What was typed before Tab stands in another field.
    if (timeStamp - last > pause || event.repeat || key === 'Tab') runs = []
    const hasRested = timeStamp - last > rest
    last = timeStamp
    if (key.length === 1) {
      // A space presses the button that has the focus.
      if (runs.length && key === ' ' && !field) event.preventDefault()
      if (!runs.length || hasRested) runs.push(begin(event))
      const run = runs.at(-1)!
      run.text += key
      run.end = timeStamp
    }
    if (key !== 'Enter') return
    const found = scannedOf(runs, timeStamp, field)
    // Some end a line with two keys.
    const isEcho = !runs.length && timeStamp - end < pause
    runs = []
    if (!found.length && !isEcho) return
    event.preventDefault()
    event.stopImmediatePropagation()
    end = timeStamp
    if (!found.length) return
    const scanned = textOf(found)
    found[0]!.restore(scanned)
    tell(scanned, true)
  }
  addEventListener('keydown', onKey, true)
  if (hasPlugin('Phone')) Phone.addListener('scan', ({ code }) => tell(code, false))
}
