import type { Chip } from '../StateChip.vue'

/** The rows of a form that a page lays out itself. */

export type Field<R> = keyof R & string

export interface Pictures {
  max?: number
  /** Only new photos, none from the album. */
  camera?: true
  /** Videos, too, or nothing else. */
  videos?: true | 'only'
  /** Lines that are written into each picture. */
  marks?: () => string[]
  /** The field of the upload's answer with the address that the record keeps; `urlimage` if not given. */
  keeps?: 'imgurl'
}

export type RowKind =
  | 'text'
  | 'note'
  | 'tel'
  /** A phone number that everybody sees. Others are masked for some users. */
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
  /** One of these names. */
  | { chips: readonly string[] }
  /** Any number of these, kept in one text with "," between. */
  | { ticks: readonly (readonly [name: string, kept: string])[] }
  | { pictures: Pictures }

export interface FormRow<R> {
  label: string
  field: Field<R>
  kind?: RowKind
  /** Has to be filled in. A text is the message when it isn't; with `true` the hint is. */
  needed?: boolean | string | ((record: R) => boolean)
  /** Lets the user choose on a sheet or another page, and gives the fields that change. */
  pick?: (record: R) => Promise<Partial<R> | undefined>
  /** Gives the text of the row, if it isn't just the field's value. */
  shows?: (record: R) => string
  /** Gives the fields for a typed text, if it isn't kept as it is. */
  takes?: (typed: string) => Partial<R>
  /** Why the value is refused; empty if it is right. Shown when the field is left, and before anything is sent. */
  wrong?: (record: R) => string
  /** The most characters that can be typed. A longer stored text isn't cut. */
  most?: number
  /** Has the mark of a needed value, but may stay empty. */
  marked?: true
  hint?: string
  /** Shown behind the field. */
  unit?: string
  /** The record's state, shown beside its number. */
  chip?: (record: R) => Chip | undefined
  /** A button behind the field that fills it in, such as "抹零". */
  aid?: { name: string; fills: (record: R) => Partial<R> }
  /** A code can be scanned into it. */
  scans?: true
  /** Shown below pictures. */
  note?: string
  /** Read-only. */
  fixed?: boolean
  /** Not shown: it is on another tab, or isn't for this user. */
  hidden?: boolean
}

export const hintOf = ({ label, hint, pick }: Pick<FormRow<any>, 'label' | 'hint' | 'pick'>) =>
  hint ?? `请${pick ? '选择' : '输入'}${label}`

const isEmpty = (value: unknown) =>
  value === undefined || value === null || (Array.isArray(value) ? !value.length : !String(value).trim())

export const isNeeded = <R>({ needed }: FormRow<R>, record: R) =>
  Boolean(typeof needed === 'function' ? needed(record) : needed)

/** What is missing in a row, or wrong with it; empty if nothing is. */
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
