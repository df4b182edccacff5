import { storage } from '@/runtime/storage'

let read: string | undefined
let codes = new Set<string>()

/** True when the signed-in user holds a permission. */
export function $sys(code: string) {
  const text = storage.raw('sysPermissions')
  if (text !== read) {
    read = text
    codes = new Set(parse(storage.get('sysPermissions')))
  }
  return codes.has(code) && Boolean(storage.get('Token'))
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
