import { nextTick } from 'vue'
import { isFigure } from '@/runtime/device/figures'
import { toast } from '@/runtime/feedback'
import { openBox } from '@/runtime/layers'

type Field = HTMLInputElement | HTMLTextAreaElement | HTMLButtonElement
const hintOf = (field: Field) => ('placeholder' in field ? field.placeholder : (field.textContent ?? '')).trim()
const nameOf = (field: Field) =>
  (field.getAttribute('aria-label') ?? field.labels?.[0]?.textContent ?? '').replace(/\s|\*/g, '')

/**
 * Finds the field that a message is about: its placeholder is the message, or the message contains its name. Otherwise
 * it is the button that chooses or adds what is missing.
 */
function findField(refusal: string) {
  const message = refusal.replace(/！$/, '')
  const box = openBox() ?? document.querySelector('.page:not(.page-covered)') ?? document
  const fields = [...box.querySelectorAll<Field>('input, textarea, button')].filter(
    (field) => !field.disabled && field.getClientRects().length,
  )
  const named = fields.filter((field) => 'placeholder' in field && nameOf(field) && message.includes(nameOf(field)))
  const place = (field: Field) => message.indexOf(nameOf(field))
  // If several names occur, the longest counts, and then the first in the message.
  named.sort((a, b) => nameOf(b).length - nameOf(a).length || place(a) - place(b))
  // "第2条…" is about the second of the fields with this name.
  const [, entry = 1] = /^第(\d+)条/.exec(message) ?? []
  const alike = named.filter((field) => nameOf(field) === nameOf(named[0]!))
  const [, missing = message] = /^请(?:选择|添加).*(..)$/.exec(message) ?? []
  const leads = (field: Field) =>
    !('placeholder' in field) && (field.closest('.heading') ?? field).textContent?.includes(missing)
  const meant =
    fields.find((field) => hintOf(field) === message) ?? alike[Number(entry) - 1] ?? named[0] ?? fields.find(leads)
  if (!meant || !message.includes('填写完整')) return meant
  // It names the first field of an incomplete part: find the empty one there.
  return fields.slice(fields.indexOf(meant)).find((field) => 'placeholder' in field && !field.value) ?? meant
}

/** Marks the field as wrong and focuses it. The mark goes when the field is changed, or when another one gets it. */
function mark(field: Field) {
  for (const other of document.querySelectorAll('[aria-invalid]')) other.removeAttribute('aria-invalid')
  field.setAttribute('aria-invalid', 'true')
  const row = field.closest('.van-cell') ?? field
  for (const event of ['input', 'click'])
    row.addEventListener(event, () => field.removeAttribute('aria-invalid'), { once: true })
  field.scrollIntoView({ block: 'nearest' })
  field.focus()
  // The rows of a box take no focus until its button has finished.
  if (field.closest('[inert]')) setTimeout(() => field.focus())
  // The next digits replace a wrong figure.
  if (isFigure(field)) field.select()
}

/** Shows a message about something missing or wrong, and focuses the field that it is about. */
export function pointOut(message: string) {
  toast(message)
  // The page may first have to draw the tab with this field.
  nextTick().then(() => {
    const field = findField(message)
    if (field) mark(field)
  })
}
