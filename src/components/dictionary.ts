import { $u, type Paged } from '@/api'
import type { DictionaryEntry } from '@/records/dictionaries'

/** An entry of a public dictionary: 1 payment methods, 7 carriers, 8 departments, 11 invoice types … */
export type DictEntry = Pick<DictionaryEntry, 'name'> & Partial<DictionaryEntry>

/** All entries of one, or those that fit; nothing when they could not be had. */
export async function entriesOf(id: number, fits?: Partial<DictEntry>) {
  const reply = await $u.run<Paged<DictEntry>>('PublicDataChildList', { id, ...fits, current: 1, size: 999 })
  return reply && (reply.data?.records ?? [])
}
