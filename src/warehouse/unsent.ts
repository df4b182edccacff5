import { onScopeDispose, type ShallowRef, shallowRef } from 'vue'
import { ownerOf, worker } from '@/api/host'
import type { TaskLine } from '@/records/warehouse'
import { onPageHide } from '@/runtime/pages'
import { storage } from '@/runtime/storage'
import type { Edit } from './count'

/** What was changed on the lines of a task, by their ids. */
type Edits = Record<string, Edit<TaskLine>>
declare module '@/runtime/storage' {
  interface Stored {
    /** What was counted and isn't saved yet. It outlives a session: whoever has counted may have to sign in again. */
    unsentWork: Record<string, Edits>
  }
}

/** It belongs to who has counted it, and in which shop. The same task is counted again in its next step. */
const keyOf = (verb: string, number: string) => [ownerOf(worker()), verb, number].join(' ')

/** The same task may be open on several pages, which share what was changed. */
const open = new Map<string, { edits: ShallowRef<Edits>; pages: number }>()

/** For a page on which a task is worked on. */
export function useUnsent(verb: string, number: string) {
  const key = keyOf(verb, number)
  const shared = open.get(key) ?? { edits: shallowRef(storage.get('unsentWork')?.[key] ?? {}), pages: 0 }
  const { edits } = shared
  open.set(key, shared)
  shared.pages++

  let isDue = false
  function keep() {
    isDue = false
    const { [key]: _, ...others } = storage.get('unsentWork') ?? {}
    storage.set('unsentWork', Object.keys(edits.value).length ? { ...others, [key]: edits.value } : others)
  }
  const keepNow = () => isDue && keep()
  onPageHide(keepNow)
  addEventListener('pagehide', keepNow)
  onScopeDispose(() => {
    removeEventListener('pagehide', keepNow)
    keepNow()
    if (!--shared.pages) open.delete(key)
  })
  return {
    edits,
    keep,
    /** Once the screen shows what was counted. */
    keepSoon() {
      if (isDue) return
      isDue = true
      requestAnimationFrame(() => setTimeout(keepNow))
    },
  }
}

export const isUnsent = (verb: string, number: string) =>
  Object.keys(storage.get('unsentWork')?.[keyOf(verb, number)] ?? {}).length > 0
