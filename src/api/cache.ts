import { storage } from '@/runtime/storage'
import type { Reply } from './wire'

/**
 * Stored replies of operations with `cache` in the table; none has it today. They are removed when the user signs out.
 */
type Place = `api_${string}`
declare module '@/runtime/storage' {
  interface Stored {
    [place: Place]: Reply
  }
}

/** The storage's key. The order of the parameters doesn't matter. */
const place = (name: string, params: object): Place =>
  `api_${name}_${JSON.stringify(Array.isArray(params) ? params : Object.entries(params).sort(([a], [b]) => (a < b ? -1 : 1)))}`

export const cacheIsExit = (name: string, params: object) => Boolean(storage.get(place(name, params)))
/** The kept reply, or false. */
export const cacheGetter = (name: string, params: object): Reply | false => storage.get(place(name, params)) ?? false
export const cacheSetter = ({ response, apiname, params }: { response: Reply; apiname: string; params: object }) =>
  storage.set(place(apiname, params), response)
