import { useGlobalZIndex } from 'vant/es/composables/use-global-z-index'
import { nextTick, onScopeDispose, watch } from 'vue'
import { isTyping } from './keyboard'
import { screenChanged } from './taps'

/**
 * What lies above the pages, in the order in which it opened: sheets, dialogs, masks, the scanner. The way back and
 * Escape close the last one and nothing else; the focus stays in it, and returns when it closes to where it was.
 */
interface Layer {
  close: () => unknown
  /** What keeps the focus. */
  box?: () => HTMLElement | null | undefined
  /** A sheet waits with its page while another page lies above it. */
  isCovered?: () => boolean
}

/** What opens last lies above the rest, the kit's popups included. */
export const nextPlace = useGlobalZIndex

const layers: Layer[] = []
const topLayer = () => layers.filter(({ isCovered }) => !isCovered?.()).pop()

/** A question waits for its answer. */
export const isAsking = () => layers.some(({ box, isCovered }) => !isCovered?.() && box?.()?.matches('.van-dialog'))

/** Adds a layer until the function returned is called. */
export function openLayer(layer: Layer) {
  const opener = document.activeElement as HTMLElement | null
  const holdsFocus = () => layer.box?.()?.contains(document.activeElement)
  layers.push(layer)
  screenChanged()
  nextTick().then(() => {
    if (layers.includes(layer) && !holdsFocus()) layer.box?.()?.focus({ preventScroll: true })
  })
  return () => {
    const place = layers.indexOf(layer)
    if (place < 0) return
    layers.splice(place, 1)
    screenChanged()
    // Somebody may be typing elsewhere by now.
    if (holdsFocus() || !isTyping()) opener?.focus({ preventScroll: true })
  }
}

/** The same for a component that is a layer whenever it is open. */
export function useLayer(isOpen: () => boolean, layer: Layer) {
  let end = () => {}
  const follow = (open: boolean) => {
    end()
    end = open ? openLayer(layer) : () => {}
  }
  watch(isOpen, follow, { immediate: true })
  onScopeDispose(() => end())
}

/** Closes the uppermost layer. False when there is none. */
export function closeLayer() {
  const top = topLayer()
  top?.close()
  return Boolean(top)
}

export function followKeys() {
  const handle = (event: KeyboardEvent) => {
    if (event.isComposing) return
    const box = topLayer()?.box?.()
    const isHandled =
      (event.key === 'Escape' && closeLayer()) ||
      (event.key === 'Tab' && box && keepInside(box, event.shiftKey)) ||
      (event.key === 'Enter' && box && box === event.target && choose(box))
    if (!isHandled) return
    event.preventDefault()
    event.stopPropagation()
  }
  addEventListener('keydown', handle, true)
}

/** Goes round at the ends. */
function keepInside(box: HTMLElement, backwards: boolean) {
  const fields = [
    ...box.querySelectorAll<HTMLElement>('button, input, select, textarea, a[href], [tabindex], [contenteditable]'),
  ].filter((field) => field.tabIndex >= 0 && !field.matches(':disabled') && field.getClientRects().length)
  const [first, last] = [fields[0], fields.pop()]
  const active = document.activeElement
  const isInside = box.contains(active) && active !== box
  if (isInside && active !== (backwards ? first : last)) return false
  const next = backwards ? last : first
  next?.focus()
  return true
}

/** Enter takes over what the sheet shows, as its own button does. */
function choose(box: HTMLElement) {
  const button = box.querySelector<HTMLElement>('.van-picker__confirm, [data-enter]')
  button?.click()
  return Boolean(button)
}
