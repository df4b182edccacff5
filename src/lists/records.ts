import { appEvents } from '@/runtime/events'
import { onPageShow, usePage } from '@/runtime/pages'

/**
 * Kinds of records that lists show and other pages change. The files of `src/records` add theirs:
 * `declare module '@/lists/records'`.
 */
// biome-ignore lint/suspicious/noEmptyInterface: filled by the records
export interface RecordKinds {}
export type RecordKind = keyof RecordKinds

/** Tells every list that a record was changed; without the record, that many may have. */
export const recordChanged = <Kind extends RecordKind>(kind: Kind, record?: Partial<RecordKinds[Kind]>) =>
  appEvents.emit(`changed:${kind}`, record)

/** Also after something was sent that got no answer: nobody knows what that has changed, whatever the kind. */
export function onRecordChanged(kind: RecordKind | undefined, listener: (record?: Record<string, unknown>) => void) {
  appEvents.on(`changed:${kind}`, listener)
  appEvents.on('unanswered', listener)
}

/**
 * For a page that shows one record: reads it again when another page has changed it, at once or on coming back. Somebody
 * may have gone back to it while a step was still under way there.
 */
export function useShownRecord(kind: RecordKind, field: string, number: () => unknown, reload: () => unknown) {
  const page = usePage()
  let isStale = false
  let isOwnChange = false
  onRecordChanged(kind, (record) => {
    const isMeant = number() && (!record || record[field] === number())
    if (isOwnChange || !isMeant) return
    if (!page.isOnTop) isStale = true
    else if (record) reload()
  })
  onPageShow(() => {
    if (!isStale) return
    isStale = false
    reload()
  })
  return {
    /** Tells the others of a change made here. */
    changed(record: object) {
      isOwnChange = true
      recordChanged(kind, record)
      isOwnChange = false
    },
    /** What stands here is no longer true. */
    outdate() {
      isStale = true
    },
  }
}
