import { nextTick } from 'vue'
import { toast } from '@/runtime/feedback'
import { topLayer } from '@/runtime/layers'

type Field = HTMLInputElement | HTMLTextAreaElement | HTMLButtonElement
const hintOf = (field: Field) => ('placeholder' in field ? field.placeholder : (field.textContent ?? '')).trim()
const nameOf = (field: Field) =>
  (field.getAttribute('aria-label') ?? field.labels?.[0]?.textContent ?? '').replace(/\s|\*/g, '')

/** The field whose hint says the same, or whose name is in the message; or the button that adds what is missing. */
function fieldMeant(refusal: string) {
  const message = refusal.replace(/！$/, '')
  const box = topLayer()?.box?.() ?? document
  const fields = [...box.querySelectorAll<Field>('input, textarea, button')].filter(
    (field) => !field.disabled && field.getClientRects().length,
  )
  const named = fields.filter((field) => 'placeholder' in field && nameOf(field) && message.includes(nameOf(field)))
  const place = (field: Field) => message.indexOf(nameOf(field))
  // Of two names the longer one, or the one that the message begins with.
  named.sort((a, b) => nameOf(b).length - nameOf(a).length || place(a) - place(b))
  const adds = (field: Field) => hintOf(field).startsWith('添加') && hintOf(field).endsWith(message.slice(-2))
  const meant = fields.find((field) => hintOf(field) === message) ?? named[0] ?? fields.find(adds)
  if (!meant || !message.includes('填写完整')) return meant
  // It names what is incomplete: what is missing there comes after that.
  return fields.slice(fields.indexOf(meant)).find((field) => 'placeholder' in field && !field.value) ?? meant
}

/** The mark stays until something is typed or chosen there, or something else is refused. */
function mark(field: Field) {
  for (const other of document.querySelectorAll('[aria-invalid]')) other.removeAttribute('aria-invalid')
  field.setAttribute('aria-invalid', 'true')
  const row = field.closest('.van-cell') ?? field
  for (const event of ['input', 'click'])
    row.addEventListener(event, () => field.removeAttribute('aria-invalid'), { once: true })
  field.scrollIntoView({ block: 'nearest' })
  field.focus()
}

/** Says why something can't be done as it stands, and leads to the field that is meant. */
export function pointOut(message: string) {
  toast(message)
  // Another tab may have come to the front for it.
  nextTick().then(() => {
    const field = fieldMeant(message)
    if (field) mark(field)
  })
}
