import type { Call, Handlers } from './call.ts'
import type { StoredDocument } from './engine.ts'
import type { Past } from './past.ts'

/** What a file in `documents/` or `handlers/` exports. It needs no mention anywhere else. */
export interface Part {
  documents?: StoredDocument[]
  handlers?: Handlers
  /** Figures of the home page, by their label. */
  counters?: Record<string, (call: Call) => number>
  /** Writes its part of the firm's past. */
  seed?: (past: Past) => void
}
