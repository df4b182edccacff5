import { everyRow } from '@/api/everyRow'
import type { DictionaryEntry } from '@/records/dictionaries'

/** An entry of a public dictionary: 1 payment methods, 7 carriers, 8 departments, 11 invoice types … */
export type DictEntry = Pick<DictionaryEntry, 'name'> & Partial<DictionaryEntry>

/** All entries of one, or those that fit; nothing when they could not be had. */
export const entriesOf = (id: number, fits?: Partial<DictEntry>) =>
  everyRow<DictEntry>('PublicDataChildList', { id, ...fits, size: 999 })
