import { storage } from '@/runtime/storage'
import type { Reply } from './wire'

/**
 * Replies that are kept for the next time. No operation asks for it today; one that does has `cache` in the table. They
 * go with everything else when somebody signs out.
 */
type Place = `api_${string}`
declare module '@/runtime/storage' {
  interface Stored {
    [place: Place]: Reply
  }
}

/** The same parameters are the same question, in whatever order they stand. */
const place = (name: string, params: object): Place =>
  `api_${name}_${JSON.stringify(Array.isArray(params) ? params : Object.entries(params).sort(([a], [b]) => (a < b ? -1 : 1)))}`

export const cacheIsExit = (name: string, params: object) => Boolean(storage.get(place(name, params)))
/** The kept reply, or false. */
export const cacheGetter = (name: string, params: object): Reply | false => storage.get(place(name, params)) ?? false
export const cacheSetter = ({ response, apiname, params }: { response: Reply; apiname: string; params: object }) =>
  storage.set(place(apiname, params), response)
