import { fullDay } from './dates.ts'
import { refuse } from './refusal.ts'

export type Params = Record<string, any>

/** The record that was sent, without the shop and company that go with every call. */
export const recordOf = ({ comno, shopCode, cid, ...record }: Params): Params => record

const numberOf = (value: unknown, otherwise: number) => Math.max(1, Number(value) || otherwise)

export function groupBy<Row>(rows: readonly Row[], keyOf: (row: Row) => string) {
  const groups = new Map<string, Row[]>()
  for (const row of rows) {
    const group = groups.get(keyOf(row))
    if (group) group.push(row)
    else groups.set(keyOf(row), [row])
  }
  return groups
}

/** One page of the rows. */
export function paged<Row>(rows: Row[], { current, count, size }: Params) {
  const page = numberOf(current ?? count, 1)
  const length = numberOf(size, 20)
  return {
    records: rows.slice((page - 1) * length, page * length),
    total: rows.length,
    pages: Math.ceil(rows.length / length),
    current: page,
    size: length,
  }
}

export const isGiven = (value: unknown) => value !== undefined && value !== null && value !== '' && value !== 'null'
/** True when one of the record's fields holds the text; an empty text fits all. */
export function fits(record: Params, text: unknown, fields: string[]) {
  if (!isGiven(text)) return true
  const wanted = String(text).trim().toLowerCase()
  return fields.some((field) =>
    String(record[field] ?? '')
      .toLowerCase()
      .includes(wanted),
  )
}

/** How a list's parameters narrow it. Empty ones let everything pass. */
export type Tests = Record<string, (row: any, wanted: any) => boolean>

/** The others come with calls of all kinds, and say how and where to ask, not what for. */
export const isCondition = (name: string) =>
  !/^(current|size|count|cid|comnos?|shopCode|functioncode|gridCode|conditionCode|isJson|noQP)$/.test(name)

/** Refuses conditions without a test: the list would show everything, as if it had been narrowed. */
export function narrow<Row>(rows: Row[], params: Params, tests: Tests) {
  const unknown = Object.keys(params).filter((name) => isCondition(name) && isGiven(params[name]) && !(name in tests))
  if (unknown.length) refuse(`演示后台没有这个条件：${unknown.join('、')}`, -1)
  const asked = Object.entries(tests).flatMap(([name, test]) =>
    isGiven(params[name]) ? [{ test, wanted: params[name] }] : [],
  )
  return rows.filter((row) => asked.every(({ test, wanted }) => test(row, wanted)))
}

/** One of the fields holds the text. */
export const holds =
  (...fields: string[]) =>
  (row: Params, wanted: unknown) =>
    fits(row, wanted, fields)
/** Databases don't mind capitals. */
export const equals = (field: string) => (row: Params, wanted: unknown) =>
  String(row[field] ?? '').toLowerCase() === String(wanted).toLowerCase()
/** The record's shops, or all when it names none. Both sides may hold several codes. */
export const inShop = (field: string) => (row: Params, wanted: unknown) => {
  const codes = String(row[field] ?? '').split(',')
  return (
    codes[0] === '' ||
    String(wanted)
      .split(',')
      .some((code) => code && codes.includes(code))
  )
}
/** Two parameters name the first and the last day of a date, as in `docdatestartTime` and `docdateendTime`. */
export const dayTests = (field: string, name = field): Tests => ({
  [`${name}startTime`]: (row, day) => String(row[field]).slice(0, 10) >= fullDay(day),
  [`${name}endTime`]: (row, day) => String(row[field]).slice(0, 10) <= fullDay(day),
})
/** For parameters that are called like their fields. */
export const byName = (test: (field: string) => Tests[string], fields: string): Tests =>
  Object.fromEntries(fields.split(' ').map((field) => [field, test(field)]))
/** For parameters that narrow nothing here, or have been read already. */
export const passing = (fields: string) => byName(() => () => true, fields)
