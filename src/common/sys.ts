import { useStore } from '@/store'

let read: string | null = null
let codes = new Set<string>()

/**
 * Whether the user has a permission. Templates follow when the list changes. It also holds while the login has expired,
 * so that the pages below the sign-in page keep their buttons: their requests ask for a new login anyway.
 */
export function $sys(code: string) {
  const { Token, expired, tabs } = useStore()
  if (tabs !== read) {
    read = tabs
    codes = new Set(parse(tabs))
  }
  return Boolean(Token || expired) && codes.has(code)
}

/** Reads the list, which is stored as JSON in a text. */
function parse(list: unknown): string[] {
  try {
    const parsed = typeof list === 'string' ? JSON.parse(list) : list
    return Array.isArray(parsed) ? parsed : []
  } catch {
    return []
  }
}
