import { $u, type CallName } from '@/api'
import { isGiven } from '@/common/text'
import { type Entered, isSameWork } from './versions'

interface Search<R extends object> {
  list: CallName
  params?: object
  /** It was there before the save. */
  isOlder: (row: R) => boolean
  /** What people enter of it: all of that agrees. */
  entered: Entered<R>
  /** The record as it is stored, with its lines. */
  read: (row: R) => Promise<R | undefined>
}

/**
 * A first save that got no answer may have made the record: it is looked for before it is made again. Gives what was
 * found, if anything; nothing at all when that could not be told.
 */
export async function findSaved<R extends object>(sent: R, { list, params, isOlder, entered, read }: Search<R>) {
  const reply = await $u.run<{ records?: R[] }>(list, { current: 1, size: 20, ...params })
  if (!reply) return undefined
  // Rows of a list leave out much, but what they say agrees.
  const isPossible = (row: R) => {
    const told = Object.entries(row).filter(([, value]) => isGiven(value))
    return isSameWork({ ...sent, ...Object.fromEntries(told) }, sent, { parts: entered.parts })
  }
  for (const row of (reply.data?.records ?? []).filter((row) => !isOlder(row) && isPossible(row))) {
    const stored = await read(row)
    if (!stored) return undefined
    if (isSameWork({ ...sent, ...stored }, sent, entered)) return { found: stored }
  }
  return { found: undefined }
}
