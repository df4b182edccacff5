import { nextTick } from 'vue'
import { toast } from '@/runtime/feedback'
import { topLayer } from '@/runtime/layers'

type Field = HTMLInputElement | HTMLTextAreaElement | HTMLButtonElement
const hintOf = (field: Field) => ('placeholder' in field ? field.placeholder : (field.textContent ?? '')).trim()
const nameOf = (field: Field) =>
  (field.getAttribute('aria-label') ?? field.labels?.[0]?.textContent ?? '').replace(/\s|\*/g, '')

/** The field whose hint says the same, or whose name is in the message; or the button that chooses or adds what is missing. */
function fieldMeant(refusal: string) {
  const message = refusal.replace(/！$/, '')
  const box = topLayer()?.box?.() ?? document.querySelector('.page:not(.page-covered)') ?? document
  const fields = [...box.querySelectorAll<Field>('input, textarea, button')].filter(
    (field) => !field.disabled && field.getClientRects().length,
  )
  const named = fields.filter((field) => 'placeholder' in field && nameOf(field) && message.includes(nameOf(field)))
  const place = (field: Field) => message.indexOf(nameOf(field))
  // Of two names the longer one, or the one that the message begins with.
  named.sort((a, b) => nameOf(b).length - nameOf(a).length || place(a) - place(b))
  // Entries have fields of the same names.
  const [, entry = 1] = /^第(\d+)条/.exec(message) ?? []
  const alike = named.filter((field) => nameOf(field) === nameOf(named[0]!))
  const [, missing = message] = /^请(?:选择|添加).*(..)$/.exec(message) ?? []
  const leads = (field: Field) =>
    !('placeholder' in field) && (field.closest('.heading') ?? field).textContent?.includes(missing)
  const meant =
    fields.find((field) => hintOf(field) === message) ?? alike[Number(entry) - 1] ?? named[0] ?? fields.find(leads)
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
