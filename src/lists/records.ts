import { appEvents } from '@/runtime/events'
import { onPageShow, usePage } from '@/runtime/pages'

/**
 * Kinds of records that lists show and other pages change. The files of `src/records` add theirs:
 * `declare module '@/lists/records'`.
 */
// biome-ignore lint/suspicious/noEmptyInterface: filled by the records
export interface RecordKinds {}
export type RecordKind = keyof RecordKinds

/** Tells lists and pages that a record has changed. Without a record, any of this kind may have. */
export const recordChanged = <Kind extends RecordKind>(kind: Kind, record?: Partial<RecordKinds[Kind]>) =>
  appEvents.emit(`changed:${kind}`, record)

/** Calls the listener when a record of this kind has changed, or may have since something sent had no answer. */
export function onRecordChanged(kind: RecordKind | undefined, listener: (record?: Record<string, unknown>) => void) {
  appEvents.on(`changed:${kind}`, listener)
  appEvents.on('unanswered', listener)
}

/**
 * For a page that shows one record: calls `reload` when another page has changed it, at once or when this one shows
 * again.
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
    /** Tells other pages that this one has changed the record. */
    changed(record: object) {
      isOwnChange = true
      recordChanged(kind, record)
      isOwnChange = false
    },
    /** Has the record read again when the page shows the next time. */
    outdate() {
      isStale = true
    },
  }
}
