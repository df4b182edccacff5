import { toRaw } from 'vue'

/**
 * A way to write long records short. The rows of a bill are much alike, and what was typed repeats most of what it was
 * typed on: each row is written once, as what differs from the row before.
 */
export interface Packed {
  rows: Row[]
  /** The value, with a list of places in `rows` where it has a list of records. */
  value: unknown
}
type Row = Record<string, unknown>

const isRecord = (value: unknown): value is Row => typeof value === 'object' && value !== null && !Array.isArray(value)
const places = ' rows'

const isSame = (one: unknown, other: unknown) =>
  one === other || (typeof one === 'object' && JSON.stringify(one) === JSON.stringify(other))

export function pack(value: unknown): Packed {
  const rows: Row[] = []
  const known = new Map<string, number>()
  let before: Row = {}

  function place(row: Row) {
    const text = JSON.stringify(row)
    const at = known.get(text)
    if (at !== undefined) return at
    const changed = Object.entries(row).filter(([name, value]) => !isSame(value, before[name]))
    const gone = Object.keys(before).filter((name) => row[name] === undefined)
    before = row
    known.set(text, rows.length)
    rows.push({ ...Object.fromEntries(changed), ...(gone.length && { [places]: gone }) })
    return rows.length - 1
  }
  function walk(given: unknown): unknown {
    const value = toRaw(given)
    if (Array.isArray(value))
      return value.length && value.every(isRecord)
        ? { [places]: value.map((row) => place(toRaw(row))) }
        : value.map(walk)
    if (!isRecord(value) || 'toJSON' in value) return value
    return Object.fromEntries(Object.entries(value).map(([name, one]) => [name, walk(one)]))
  }
  return { value: walk(value), rows }
}

export function unpack({ value, rows }: Packed): unknown {
  let before: Row = {}
  const whole = rows.map((row) => {
    const { [places]: gone, ...others } = row
    before = { ...before, ...others }
    for (const name of (gone as string[] | undefined) ?? []) delete before[name]
    return before
  })
  function walk(value: unknown): unknown {
    if (Array.isArray(value)) return value.map(walk)
    if (!isRecord(value)) return value
    const at = value[places] as number[] | undefined
    // Each its own: a page may change what it gets back.
    if (at) return at.map((place) => ({ ...whole[place] }))
    return Object.fromEntries(Object.entries(value).map(([name, one]) => [name, walk(one)]))
  }
  return walk(value)
}
