import { onScopeDispose } from 'vue'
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

function tell(text: string) {
  const code = text.replace(/^(F12)+/, '').trim()
  if (!code) return
  const field = document.activeElement
  // A field with a scan button of its own takes what is scanned while it has the focus.
  if (isText(field) && field.closest('[data-scans]')) {
    write(field, code)
    field.form?.requestSubmit?.()
    return vibrate()
  }
  const listener = listeners.filter(({ page, listens }) => page === topPage.value && listens()).pop()
  if (!listener || isAsking()) return alarm()
  vibrate()
  listener.heard(code)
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

/** Where nothing can be typed, only a scanner types. In a field its pace tells it from a hand. */
function isScanned(text: string, time: number, field?: HTMLElement) {
  if (text.length < 2 || field?.matches('[type=password]')) return false
  // Nobody means a figure like this.
  if (!field || (field.inputMode === 'decimal' && /[a-z]|\d{8}/i.test(text))) return true
  return time / text.length <= (text.length < 6 ? 60 : 90)
}

/** Comes before all others who follow the keys. */
export function followHardwareScans() {
  let text = ''
  let start = 0
  let last = Number.NEGATIVE_INFINITY
  let end = Number.NEGATIVE_INFINITY
  let field: HTMLElement | undefined
  /** Puts back what stood in the field, and what was selected of it. */
  let restore = (_scanned: string) => {}

  function begin({ target, timeStamp }: KeyboardEvent) {
    start = timeStamp
    const place = target as HTMLElement
    field = isText(place) || place.isContentEditable ? place : undefined
    if (!isText(place)) {
      // A text with formats can't be put back as a whole.
      restore = (scanned) => {
        if (field) for (const _character of scanned) document.execCommand('delete')
      }
      return
    }
    const { value, selectionStart, selectionEnd } = place
    restore = () => {
      write(place, value)
      if (selectionStart !== null) place.setSelectionRange(selectionStart, selectionEnd)
    }
  }

  function onKey(event: KeyboardEvent) {
    const { key, timeStamp } = event
    if (event.isComposing || event.ctrlKey || event.metaKey || event.altKey) return
    if (timeStamp - last > pause || event.repeat) text = ''
    last = timeStamp
    if (key.length === 1) {
      if (!text) begin(event)
      // A space presses the button that has the focus.
      else if (key === ' ' && !field) event.preventDefault()
      text += key
    }
    if (key !== 'Enter') return
    const scanned = isScanned(text, timeStamp - start, field) ? text : ''
    // Some end a line with two keys.
    const isEcho = !text && timeStamp - end < pause
    text = ''
    if (!scanned && !isEcho) return
    event.preventDefault()
    event.stopImmediatePropagation()
    end = timeStamp
    if (!scanned) return
    restore(scanned)
    tell(scanned)
  }
  addEventListener('keydown', onKey, true)
  if (hasPlugin('Phone')) Phone.addListener('scan', ({ code }) => tell(code))
}
