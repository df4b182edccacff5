import type { Chip } from '../StateChip.vue'

/** The rows of a form that a page lays out itself. */

export type Field<R> = keyof R & string

export interface Pictures {
  max?: number
  /** Only what is in front of the phone now counts. */
  camera?: true
  /** Videos, too, or nothing else. */
  videos?: true | 'only'
  /** Lines that are written into each picture. */
  marks?: () => string[]
  /** What the backend calls the address that the record keeps, where it isn't the one that shows. */
  keeps?: 'imgurl'
}

export type RowKind =
  | 'text'
  | 'note'
  | 'tel'
  /** A phone number that also shows to those who otherwise see them masked. */
  | 'openTel'
  | 'figure'
  /** A figure between a minus and a plus. */
  | 'count'
  | 'email'
  | 'secret'
  | 'switch'
  /** 是 or 否, kept as 1 or 0. */
  | 'yesno'
  /** A slider from 0 to 100. */
  | 'percent'
  /** One of a few names; or any number of them, kept in one text with "," between what the record calls them. */
  | { chips: readonly string[] }
  | { ticks: readonly (readonly [name: string, kept: string])[] }
  | { pictures: Pictures }

export interface FormRow<R> {
  label: string
  field: Field<R>
  kind?: RowKind
  /** A text is said in place of the hint when it is missing. */
  needed?: boolean | string | ((record: R) => boolean)
  /** Chooses on a sheet or another page, and gives what the record takes over. */
  pick?: (record: R) => Promise<Partial<R> | undefined>
  /** What stands in a picked row, when it takes more than its field. */
  shows?: (record: R) => string
  /** What the record takes of what is typed, when its field isn't just that. */
  takes?: (typed: string) => Partial<R>
  /** Told on leaving the field, and before anything is sent. */
  wrong?: (record: R) => string
  /** So many characters can be typed. What is stored already is never cut. */
  most?: number
  /** Has the mark of what is needed, and may stay empty all the same. */
  marked?: true
  hint?: string
  /** Stands behind what is typed. */
  unit?: string
  /** The record's state, beside its number. */
  chip?: (record: R) => Chip | undefined
  /** A button behind what is typed, which works it out. */
  aid?: { name: string; fills: (record: R) => Partial<R> }
  /** A code can be scanned into it. */
  scans?: true
  /** Said below pictures. */
  note?: string
  /** Can be read, and not changed. */
  fixed?: boolean
  /** Stands on another tab, or isn't for this user. */
  hidden?: boolean
}

export const hintOf = ({ label, hint, pick }: Pick<FormRow<any>, 'label' | 'hint' | 'pick'>) =>
  hint ?? `请${pick ? '选择' : '输入'}${label}`

const isEmpty = (value: unknown) =>
  value === undefined || value === null || (Array.isArray(value) ? !value.length : !String(value).trim())

export const isNeeded = <R>({ needed }: FormRow<R>, record: R) =>
  Boolean(typeof needed === 'function' ? needed(record) : needed)

/** What is missing in a row, or wrong with it. */
export function refusalOf<R>(row: FormRow<R>, record: R) {
  const wrong = row.wrong?.(record)
  if (wrong || !isNeeded(row, record) || !isEmpty(record[row.field])) return wrong ?? ''
  return typeof row.needed === 'string' ? row.needed : hintOf(row)
}

/** Why these rows can't be sent as they are. */
export function refusal<R>(rows: readonly FormRow<R>[], record: R) {
  for (const row of rows) {
    const text = refusalOf(row, record)
    if (text) return text
  }
  return ''
}
