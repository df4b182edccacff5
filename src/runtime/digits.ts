import { isText } from './device/figures'

/**
 * Chinese keyboards can type full-width digits (１２３), and a full stop for the point of a figure. They are replaced with
 * plain ones in all fields, before the page gets the input event.
 */

const wide = /[０-９]/g
const inFigures = /[０-９．。]/g

/** False when there was nothing to replace. */
function narrow(field: EventTarget | null) {
  if (!isText(field) || field.type === 'password') return false
  const { value, selectionStart, selectionEnd } = field
  const plain = value.replace(field.inputMode === 'decimal' ? inFigures : wide, (sign) =>
    sign === '。' ? '.' : sign.normalize('NFKC'),
  )
  if (plain === value) return false
  field.value = plain
  if (selectionStart !== null) field.setSelectionRange(selectionStart, selectionEnd)
  return true
}

export function followDigits() {
  addEventListener(
    'input',
    (event) => {
      if (!(event as InputEvent).isComposing) narrow(event.target)
    },
    true,
  )
  // A word that the keyboard has proposed is inserted without a further input event.
  addEventListener(
    'compositionend',
    ({ target }) => {
      if (narrow(target)) target!.dispatchEvent(new Event('input', { bubbles: true }))
    },
    true,
  )
}
