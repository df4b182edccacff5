import { toRaw } from 'vue'

/**
 * Writes long records in little space, for the storage. The rows of a bill are much alike, so each row is written once,
 * as its differences from the row before it, or from the row at the same place of a former list.
 */
export interface Packed {
  rows: Row[]
  /** The value, with a list of places in `rows` where it has a list of records. */
  value: unknown
}
type Row = Record<string, unknown>

const isRecord = (value: unknown): value is Row => typeof value === 'object' && value !== null && !Array.isArray(value)
const places = ' rows'
/** The place of the row from which the differences are, if it isn't the one before. */
const model = ' like'

const isSame = (one: unknown, other: unknown) =>
  one === other || (typeof one === 'object' && JSON.stringify(one) === JSON.stringify(other))

function differences(row: Row, before: Row = {}): Row {
  const changed = Object.entries(row).filter(([name, value]) => !isSame(value, before[name]))
  const gone = Object.keys(before).filter((name) => row[name] === undefined)
  return { ...Object.fromEntries(changed), ...(gone.length && { [places]: gone }) }
}

export function pack(value: unknown): Packed {
  const rows: Row[] = []
  const whole: Row[] = []
  const known = new Map<string, number>()
  /** Where the rows of the longest list so far are. */
  let former: number[] = []

  function place(row: Row, like: number | undefined) {
    const text = JSON.stringify(row)
    const at = known.get(text)
    if (at !== undefined) return at
    const next = differences(row, whole.at(-1))
    const other = like === undefined ? next : { ...differences(row, whole[like]), [model]: like }
    known.set(text, rows.length)
    whole.push(row)
    return rows.push(Object.keys(other).length < Object.keys(next).length ? other : next) - 1
  }
  function walk(given: unknown): unknown {
    const value = toRaw(given)
    if (Array.isArray(value)) {
      if (!value.length || !value.every(isRecord)) return value.map(walk)
      const list = value.map((row, at) => place(toRaw(row), former[at]))
      if (list.length >= former.length) former = list
      return { [places]: list }
    }
    if (!isRecord(value) || 'toJSON' in value) return value
    return Object.fromEntries(Object.entries(value).map(([name, one]) => [name, walk(one)]))
  }
  return { value: walk(value), rows }
}

export function unpack({ value, rows }: Packed): unknown {
  const whole: Row[] = []
  for (const { [places]: gone, [model]: like = whole.length - 1, ...changed } of rows) {
    const row = { ...whole[like as number], ...changed }
    for (const name of (gone as string[] | undefined) ?? []) delete row[name]
    whole.push(row)
  }
  function walk(value: unknown): unknown {
    if (Array.isArray(value)) return value.map(walk)
    if (!isRecord(value)) return value
    const at = value[places] as number[] | undefined
    // A copy for each place: pages change what they get.
    if (at) return at.map((place) => ({ ...whole[place] }))
    return Object.fromEntries(Object.entries(value).map(([name, one]) => [name, walk(one)]))
  }
  return walk(value)
}
