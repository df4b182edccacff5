import { shallowRef } from 'vue'
import type { DraftBasis } from '@/lists/useDraft'
import type { Bill } from '@/records/bills'
import type { Line } from '@/records/goods'
import { type Packed, pack, unpack } from '@/runtime/pack'
import { storage } from '@/runtime/storage'
import type { Place } from '../line/count'
import type { Scan } from './useCounting'

/** What changes with every piece that is counted. */
interface Progress {
  id: string
  owner: string
  at: number
  header: Pick<Bill, 'docdate' | 'remarks' | 'comno'>
  scans: Scan[]
  place: Place
}
/** A count that isn't saved, as it was left. */
export interface Count extends Progress {
  /** Of the browser, where it goes on. */
  window?: string
  /** Of the draft that it belongs to; empty for a new one. */
  number: string
  lines: Line[]
  /** What the draft held before, as earlier versions wrote it. */
  basis?: string
}
/** What came since the count was written as a whole: a long one takes too long to be written with each piece. */
interface Latest extends Progress {
  lines: (readonly [place: number, line: Line])[]
}
declare module '@/runtime/storage' {
  interface Stored {
    /** All three outlive a session: who has counted for hours may have to sign in again. */
    unsaved: Count[]
    /** An earlier version had only one. */
    unsavedLatest: Latest[] | Latest
    /** What the counts are held against when somebody goes on, by their ids. Earlier versions kept it whole. */
    unsavedBasis: Record<string, { owner: string; basis: Packed } | DraftBasis<Bill>>
  }
}

/** Older ones make room. Their age says nothing: the clock of a phone may have been wrong. */
const most = 10
export const counts = shallowRef<Count[]>([])

const latestOfAll = () => [storage.get('unsavedLatest') ?? []].flat()
function complete(count: Count, latest?: Latest): Count {
  if (!latest) return count
  const { lines, ...progress } = latest
  const all = [...count.lines]
  for (const [place, line] of lines) all[place] = line
  return { ...count, ...progress, lines: all }
}
/** As they were last read. */
let known: string | undefined
/** Another window may have written since. */
export function readCounts() {
  if (known && known === storage.raw('unsaved')) return
  const latest = latestOfAll()
  counts.value = (storage.get('unsaved') ?? []).map((count) =>
    complete(
      count,
      latest.find(({ id }) => id === count.id),
    ),
  )
  known = storage.raw('unsaved')
}

/** Writes a count as a whole, or forgets it. False when there is no room for it. */
export function storeCount(id: string, count?: Count) {
  readCounts()
  const others = counts.value.filter((other) => other.id !== id)
  counts.value = count ? [...others, count].slice(-most) : others
  const isKept = storage.set('unsaved', counts.value)
  known = storage.raw('unsaved')
  if (isKept) storeLatest(id)
  if (!count && basisOf(id)) storeBasis({ id, owner: '' })
  return isKept
}
export function storeLatest(id: string, latest?: Latest) {
  const others = latestOfAll().filter((other) => other.id !== id)
  return storage.set('unsavedLatest', latest ? [...others, latest] : others)
}

export function basisOf(id: string) {
  const found = storage.get('unsavedBasis')?.[id]
  return found && 'basis' in found ? (unpack(found.basis) as DraftBasis<Bill>) : found
}
export function storeBasis({ id, owner }: Pick<Count, 'id' | 'owner'>, basis?: DraftBasis<Bill>) {
  const known = Object.entries(storage.get('unsavedBasis') ?? {})
  const others = known.filter(([other]) => other !== id && counts.value.some((count) => count.id === other))
  const own = basis && [id, { owner, basis: pack(basis) }]
  return storage.set('unsavedBasis', Object.fromEntries(own ? [...others, own] : others))
}
