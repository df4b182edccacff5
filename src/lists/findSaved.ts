import { $u, type CallName } from '@/api'

interface Search<R> {
  list: CallName
  params?: object
  /** Fields that tell it from others in the list, where both have them. */
  fields: readonly (keyof R & string)[]
  /** The record as it is stored, with its lines. */
  read: (row: R) => Promise<R | undefined>
  linesOf: (record: R) => unknown
}

/**
 * A first save that got no answer may have made the record: it is looked for before it is made again. Gives what was
 * found, if anything; nothing at all when that could not be told.
 */
export async function findSaved<R extends object>(sent: R, { list, params, fields, read, linesOf }: Search<R>) {
  const reply = await $u.run<{ records?: R[] }>(list, { current: 1, size: 20, ...params })
  if (!reply) return undefined
  const isAlike = (row: R) =>
    fields.every((field) => !(field in row && field in sent) || String(row[field] ?? '') === String(sent[field] ?? ''))
  for (const row of (reply.data?.records ?? []).filter(isAlike)) {
    const stored = await read(row)
    if (!stored) return undefined
    if (JSON.stringify(linesOf(stored)) === JSON.stringify(linesOf(sent))) return { found: stored }
  }
  return { found: undefined }
}
