import { storage } from '@/runtime/storage'

/** What was looked for on this phone, the latest first, each text once. */
declare module '@/runtime/storage' {
  interface Stored {
    /** Numbers of cars, with their brand after a "-". */
    historySearch: string[]
    /** Parts. */
    historyList: string[]
  }
}
type Kept = 'historySearch' | 'historyList'

export const readKept = (key: Kept) => [...new Set(storage.get(key) ?? [])]
export const keep = (key: Kept, text: string) =>
  storage.set(key, [text, ...readKept(key).filter((other) => other !== text)])
