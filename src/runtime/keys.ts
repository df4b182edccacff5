import { isTyping } from './keyboard'
import { closeLayer, topLayer } from './layers'

/**
 * The app without a finger: Tab reaches whatever can be tapped, Enter and Space work it, and arrows turn wheels. What is
 * no real button takes part by its role and `tabindex`, and a field that opens a sheet by being `tappable`.
 */

const roles = ['button', 'link', 'switch', 'checkbox', 'radio'].map((role) => `[role="${role}"]:not(button)`)
const pressed = [...roles, '.tappable input[readonly]'].join()
const wheel = '.van-picker-column__item'
const chosen = `${wheel}--selected`
const reached = 'button, input, select, textarea, a[href], [tabindex], [contenteditable]'

const byKeys = 'by-keys'
/** Somebody goes by keys at the moment, and wouldn't mind a field that has the focus by itself. */
export const usesKeys = () => document.documentElement.classList.contains(byKeys)

export function followKeys() {
  const handle = (event: KeyboardEvent) => {
    if (event.isComposing) return
    if (event.key === 'Tab') document.documentElement.classList.add(byKeys)
    const { key, target } = event
    const box = topLayer()?.box?.()
    const isHandled =
      // A key that is still down was meant for what stood there before.
      (event.repeat && /^(Enter| )$/.test(key) && !isTyping()) ||
      (key === 'Escape' && closeLayer()) ||
      (key === 'Tab' && box && moveInside(box, event.shiftKey)) ||
      (key === 'Enter' && box && (box === target || (target as Element).matches(chosen)) && choose(box)) ||
      ((key === 'Enter' || key === ' ') && press(target as Element)) ||
      (/^Arrow(Up|Down)$/.test(key) && turn(target as Element, key === 'ArrowDown'))
    if (!isHandled) return
    event.preventDefault()
    event.stopPropagation()
  }
  addEventListener('keydown', handle, true)
  addEventListener('pointerdown', () => document.documentElement.classList.remove(byKeys), true)
}

/** Goes round at the ends. A wheel is one stop, however many entries it has. */
function moveInside(box: HTMLElement, backwards: boolean) {
  const stops = [...box.querySelectorAll<HTMLElement>(reached)].filter(
    (stop) =>
      stop.tabIndex >= 0 &&
      !stop.matches(':disabled') &&
      (!stop.matches(wheel) || stop.matches(chosen)) &&
      stop.getClientRects().length,
  )
  const place = stops.indexOf(document.activeElement as HTMLElement)
  const next = place < 0 && backwards ? -1 : (place + (backwards ? -1 : 1)) % stops.length
  stops.at(next)?.focus()
  return true
}

/** Enter takes over what the sheet shows, as its own button does. */
function choose(box: HTMLElement) {
  const button = box.querySelector<HTMLElement>('.van-picker__confirm, [data-enter]')
  button?.click()
  return Boolean(button)
}

function press(target: Element) {
  const isPressed = target.matches(pressed)
  if (isPressed) (target as HTMLElement).click()
  return isPressed
}

function turn(target: Element, down: boolean) {
  const next = target.matches(wheel) && (down ? target.nextElementSibling : target.previousElementSibling)
  if (!next) return false
  const entry = next as HTMLElement
  entry.click()
  entry.focus({ preventScroll: true })
  return true
}
