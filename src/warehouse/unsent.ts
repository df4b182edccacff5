import { onScopeDispose, type ShallowRef, shallowRef } from 'vue'
import { ownerOf, worker } from '@/api/host'
import type { TaskLine } from '@/records/warehouse'
import { onPageHide } from '@/runtime/pages'
import { storage } from '@/runtime/storage'
import type { Edit } from './count'

/** The unsaved changes of a task, by line id. */
type Edits = Record<string, Edit<TaskLine>>
declare module '@/runtime/storage' {
  interface Stored {
    /** Counts that aren't saved yet. They stay when the session ends, for the next sign-in. */
    unsentWork: Record<string, Edits>
  }
}

/** Counts belong to a user and his shop, and to a step (`verb`): the next step counts the same task again. */
const keyOf = (verb: string, number: string) => [ownerOf(worker()), verb, number].join(' ')

/** Changes of open pages. Several pages of the same task share them. */
const open = new Map<string, { edits: ShallowRef<Edits>; pages: number }>()

/** The unsaved changes of a task, for the page on which it is counted. */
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
    /** Writes them after the next frame, so that the screen shows a scan first. */
    keepSoon() {
      if (isDue) return
      isDue = true
      requestAnimationFrame(() => setTimeout(keepNow))
    },
  }
}

export const isUnsent = (verb: string, number: string) =>
  Object.keys(storage.get('unsentWork')?.[keyOf(verb, number)] ?? {}).length > 0
