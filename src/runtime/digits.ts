/**
 * Chinese keyboards can type full-width digits (１２３). They are replaced with plain ones in all fields, before the page
 * gets the input event.
 */

const wide = /[０-９]/g
const plainDigits = (text: string) => text.replace(wide, (digit) => digit.normalize('NFKC'))

type TextField = HTMLInputElement | HTMLTextAreaElement
const isText = (target: EventTarget | null): target is TextField =>
  (target instanceof HTMLInputElement && target.type !== 'password') || target instanceof HTMLTextAreaElement

function narrow(field: TextField) {
  const { value, selectionStart, selectionEnd } = field
  if (value.search(wide) < 0) return false
  field.value = plainDigits(value)
  if (selectionStart !== null) field.setSelectionRange(selectionStart, selectionEnd)
  return true
}

export function followDigits() {
  addEventListener(
    'input',
    (event) => {
      const { target } = event
      if (isText(target) && !(event as InputEvent).isComposing) narrow(target)
    },
    true,
  )
  // A word that the keyboard has proposed is inserted without a further input event.
  addEventListener(
    'compositionend',
    ({ target }) => {
      if (isText(target) && narrow(target)) target.dispatchEvent(new Event('input', { bubbles: true }))
    },
    true,
  )
}
