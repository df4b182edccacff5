import { isGiven } from '@/common/text'
import { type Entered, holdsWork } from './versions'

interface Search<R extends object> {
  /** Rows of a list, of which one may be it: none was there before the save. */
  among: () => Promise<readonly Partial<R>[] | undefined>
  /** What people enter of it: all of that agrees. */
  entered: Entered<R>
  /** The record as it is stored, with its lines. */
  read: (row: Partial<R>) => Promise<R | undefined>
}

/**
 * A first save that got no answer may have made the record: it is looked for before it is made again. Gives what was
 * found, if anything; nothing at all when that could not be told.
 */
export async function findSaved<R extends object>(sent: R, { among, entered, read }: Search<R>) {
  const rows = await among()
  if (!rows) return undefined
  // Rows of a list leave out much, but what they say agrees.
  const isPossible = (row: Partial<R>) => {
    const told = Object.entries(row).filter(([, value]) => isGiven(value))
    return holdsWork({ ...sent, ...Object.fromEntries(told) }, sent, { parts: entered.parts })
  }
  for (const row of rows.filter(isPossible)) {
    const stored = await read(row)
    if (!stored) return undefined
    if (holdsWork({ ...sent, ...stored }, sent, entered)) return { found: stored }
  }
  return { found: undefined }
}
