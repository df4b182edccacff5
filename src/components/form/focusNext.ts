/** For Enter in a field with one line: moves the focus to the next one in which something can be typed. */
export function focusNext({ target }: Event) {
  if (!(target instanceof HTMLInputElement)) return
  const fields = (target.closest('.page') ?? document).querySelectorAll<HTMLInputElement>('input, textarea')
  const entries = [...fields].filter((entry) => !entry.readOnly && !entry.disabled && entry.getClientRects().length)
  const next = entries[entries.indexOf(target) + 1]
  if (next) next.focus()
  else target.blur()
}
