import { storage } from '@/runtime/storage'

declare module '@/runtime/storage' {
  interface Stored {
    /** Searched vehicle numbers, each with "-" and the name of the car. */
    historySearch: string[]
    /** Searched parts. */
    historyList: string[]
  }
}
type Kept = 'historySearch' | 'historyList'

/** The earlier searches on this phone, the latest first. */
export const readKept = (key: Kept) => [...new Set(storage.get(key) ?? [])]
/** The vehicle number in a text of `historySearch`. */
export const vinIn = (kept: string) => kept.split('-')[0]!
const subjectOf = { historySearch: vinIn, historyList: (text: string) => text }
export function keep(key: Kept, text: string) {
  const about = subjectOf[key]
  storage.set(key, [text, ...readKept(key).filter((other) => about(other) !== about(text))])
}
