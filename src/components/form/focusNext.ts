import { nextTick } from 'vue'
import { usesKeys } from '@/runtime/keys'

/**
 * For Enter in a field with one line: moves the focus to the next one in which something can be typed. After the last
 * one of a dialog it saves, except on a phone, where it closes the keyboard.
 */
export async function focusNext(event: Event) {
  event.preventDefault()
  const target = event.target as HTMLInputElement
  const frame = target.closest('.van-popup, .page') ?? document
  const entries = [...frame.querySelectorAll<HTMLInputElement>('input, textarea')].filter(
    (entry) => !entry.readOnly && !entry.disabled && entry.getClientRects().length,
  )
  const next = entries[entries.indexOf(target) + 1]
  if (next) return next.focus()
  // The field hands on its cleaned text.
  target.blur()
  await nextTick()
  if (usesKeys()) target.form?.requestSubmit?.()
}
