import { storage } from '@/runtime/storage'

/** What was looked for on this phone, the latest first, each text once. */
declare module '@/runtime/storage' {
  interface Stored {
    /** Numbers of cars, with the car's name after a "-". */
    historySearch: string[]
    /** Parts. */
    historyList: string[]
  }
}
type Kept = 'historySearch' | 'historyList'

export const readKept = (key: Kept) => [...new Set(storage.get(key) ?? [])]
/** The number in a text that was kept. */
export const vinIn = (kept: string) => kept.split('-')[0]!
const subjectOf = { historySearch: vinIn, historyList: (text: string) => text }
export function keep(key: Kept, text: string) {
  const about = subjectOf[key]
  storage.set(key, [text, ...readKept(key).filter((other) => about(other) !== about(text))])
}
