import { onScopeDispose } from 'vue'
import { appEvents } from '@/runtime/events'

/** Kinds of records that lists show and other pages change. */
export type RecordKind = 'outm' | 'inm' | 'customer' | 'supplier' | 'staff' | 'goods' | 'quotation' | 'stock'

/** Tells every list that a record was changed; without the record, that many may have. */
export const recordChanged = (kind: RecordKind, record?: object) => appEvents.emit(`changed:${kind}`, record)

export function onRecordChanged(kind: RecordKind, listener: (record?: Record<string, unknown>) => void) {
  onScopeDispose(appEvents.on(`changed:${kind}`, listener))
}
