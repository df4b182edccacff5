import { fits, isGiven, type Params } from './call.ts'

/** How a list's parameters narrow it. Parameters that are empty or not named here let everything pass. */
export type Tests = Record<string, (row: any, wanted: any) => boolean>

export function narrow<Row>(rows: Row[], params: Params, tests: Tests) {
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
export const equals = (field: string) => (row: Params, wanted: unknown) => String(row[field] ?? '') === String(wanted)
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
