import { useStore } from '@/store'

let read: string | null = null
let codes = new Set<string>()

/**
 * True when the signed-in user holds a permission. What is drawn with it follows the list. While a login has run out
 * the page below the sign-in page keeps its buttons: each call asks for a new login anyway.
 */
export function $sys(code: string) {
  const { Token, expired, tabs } = useStore()
  if (tabs !== read) {
    read = tabs
    codes = new Set(parse(tabs))
  }
  return Boolean(Token || expired) && codes.has(code)
}

/** The list is stored as a text within the text. */
function parse(list: unknown): string[] {
  try {
    const parsed = typeof list === 'string' ? JSON.parse(list) : list
    return Array.isArray(parsed) ? parsed : []
  } catch {
    return []
  }
}
