import { usesKeys } from '@/runtime/keys'

/**
 * For a field whose value is chosen on a sheet: who can't see its arrow is told, and it keeps the focus that keys give it.
 * The kit drops it at once, since a finger would open the keyboard.
 */
export const vChosen = (row: HTMLElement, { value }: { value: boolean }) => {
  const field = row.querySelector('input')
  if (!value || !field || field.hasAttribute('role')) return
  field.setAttribute('role', 'combobox')
  field.setAttribute('aria-haspopup', 'dialog')
  field.setAttribute('aria-expanded', 'false')
  row.addEventListener('focus', (event) => event.target === field && usesKeys() && event.stopPropagation(), true)
}

interface Told {
  needed?: boolean
  fixed?: boolean
  name?: string
}
/** What the kit shows and doesn't tell: that something has to be there, or can't be changed and so is no stop for keys. */
export function vTold(row: HTMLElement, { value: { needed, fixed, name } }: { value: Told }) {
  const field = row.querySelector<HTMLElement>('input, textarea, [role="slider"]')
  if (!field) return
  field.toggleAttribute('aria-required', false)
  if (needed) field.setAttribute('aria-required', 'true')
  if (name) field.setAttribute('aria-label', name)
  if (fixed) field.tabIndex = -1
  else if (field.matches('input, textarea')) field.removeAttribute('tabindex')
}

/** For a field with one line: however long its text is, the row grows with it, and all of it is read. */
export const vWhole = (row: HTMLElement, { value }: { value?: string }) => {
  const body = row.querySelector<HTMLElement>('.van-field__body')
  if (value) body?.setAttribute('data-whole', value)
  else body?.removeAttribute('data-whole')
}
