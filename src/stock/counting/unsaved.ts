import { shallowRef } from 'vue'
import type { DraftBasis } from '@/lists/useDraft'
import type { Bill } from '@/records/bills'
import type { Line } from '@/records/goods'
import { storage } from '@/runtime/storage'
import type { Place } from '../line/count'
import type { Scan } from './useCounting'

/** What changes with every piece that is counted. */
interface Progress {
  id: string
  at: number
  header: Pick<Bill, 'docdate' | 'remarks'>
  scans: Scan[]
  place: Place
}
/** A count that isn't saved, as it was left. */
export interface Count extends Progress {
  owner: string
  /** Of the draft that it belongs to; empty for a new one. */
  number: string
  lines: Line[]
}
/** What came since the count was written as a whole: a long one takes too long to be written with each piece. */
interface Latest extends Progress {
  lines: (readonly [place: number, line: Line])[]
}
declare module '@/runtime/storage' {
  interface Stored {
    /** All three outlive a session: who has counted for hours may have to sign in again. */
    unsaved: Count[]
    unsavedLatest: Latest
    /** What the counts are held against when somebody goes on, by their ids. */
    unsavedBasis: Record<string, DraftBasis<Bill>>
  }
}

/** Older ones make room. Their age says nothing: the clock of a phone may have been wrong. */
const most = 10
export const counts = shallowRef<Count[]>([])

function complete(count: Count, { lines, ...progress }: Latest): Count {
  const all = [...count.lines]
  for (const [place, line] of lines) all[place] = line
  return { ...count, ...progress, lines: all }
}
export function readCounts() {
  const latest = storage.get('unsavedLatest')
  counts.value = (storage.get('unsaved') ?? []).map((count) =>
    latest?.id === count.id ? complete(count, latest) : count,
  )
}

/** Writes a count as a whole, or forgets it. False when there is no room for it. */
export function storeCount(id: string, count?: Count) {
  const others = counts.value.filter((other) => other.id !== id)
  counts.value = count ? [...others, count].slice(-most) : others
  const isKept = storage.set('unsaved', counts.value)
  if (isKept && storage.get('unsavedLatest')?.id === id) storage.remove('unsavedLatest')
  if (!count && basisOf(id)) storeBasis(id)
  return isKept
}

export const basisOf = (id: string) => storage.get('unsavedBasis')?.[id]
export function storeBasis(id: string, basis?: DraftBasis<Bill>) {
  const known = Object.entries(storage.get('unsavedBasis') ?? {})
  const others = known.filter(([other]) => other !== id && counts.value.some((count) => count.id === other))
  return storage.set('unsavedBasis', Object.fromEntries(basis ? [...others, [id, basis]] : others))
}
