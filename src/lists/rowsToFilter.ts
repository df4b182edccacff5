import { isGiven } from '@/common/text'
import { chosenOption, type FilterRow, isChoice } from '@/components/filter/rows'

export type Filter = Record<string, unknown>

/** Gives the conditions of single rows, by their field, where these aren't just their value. */
export type FilterRules = Record<string, (row: FilterRow) => Filter>

/** A shop gives its code, a choice the value of the chosen option, two dates a parameter each. */
function conditionOf(row: FilterRow): Filter {
  const { field, fieldValue, comno, code, keys } = row
  if (keys) {
    const [start, end] = String(fieldValue).split('/')
    return { [keys[0]]: start, [keys[1]]: end }
  }
  return { [field]: isChoice(fieldValue) ? chosenOption(row)?.value : (code ?? comno ?? fieldValue) }
}

/** The conditions that a form's rows make. Rows without a value make none. */
export function rowsToFilter(rows: FilterRow[], rules: FilterRules = {}): Filter {
  const filter: Filter = {}
  for (const row of rows) {
    if (!isGiven(row.fieldValue)) continue
    const rule = rules[row.field]
    const parts = rule
      ? Object.entries(rule(row))
      : Object.entries(conditionOf(row)).filter(([, value]) => isGiven(value))
    for (const [key, value] of parts) filter[key] = value
  }
  return filter
}

/** The first row of dates that ends before it starts. */
export const turnedRound = (rows: FilterRow[]) =>
  rows.find(({ picker, fieldValue }) => {
    if (picker !== 'days' && picker !== 'range') return false
    const [start = '', end = ''] = String(fieldValue ?? '').split('/')
    return Boolean(start && end) && end < start
  })

// ---- what was entered on a filter's page, so that it opens with it the next time ----

type Entered = Pick<FilterRow, 'fieldValue' | 'initialvalue' | 'comno' | 'code'>
/** The entered values, by the first parameter of their row. */
export type Filled = Record<string, Entered>

const keyOf = ({ field, keys }: FilterRow) => keys?.[0] ?? field
const enteredIn = ({ fieldValue, initialvalue, comno, code }: FilterRow): Entered =>
  isChoice(fieldValue) ? { initialvalue } : { fieldValue, comno, code }

/**
 * What was entered in these rows since they were loaded. Dates are always in it, since empty ones mean "of all time".
 */
export function changedRows(fresh: FilterRow[], rows: FilterRow[]): Filled {
  const before = new Set(fresh.map((row) => JSON.stringify([keyOf(row), enteredIn(row)])))
  const changed = rows.filter((row) => row.keys || !before.has(JSON.stringify([keyOf(row), enteredIn(row)])))
  return Object.fromEntries(changed.map((row) => [keyOf(row), enteredIn(row)]))
}
/** Whether any of these values narrows a list. */
export const isNarrow = (filled: Filled) =>
  Object.values(filled).some(
    ({ fieldValue, initialvalue }) => isGiven(initialvalue ?? fieldValue) && fieldValue !== '/',
  )
export const fillRows = (rows: FilterRow[], filled: Filled): FilterRow[] =>
  rows.map((row) => ({ ...row, ...filled[keyOf(row)] }))

/** The query of a filter's page, and its answer. */
export interface FilterUse {
  query: { code?: string; without?: string[]; screenType?: string; type?: string; filled?: Filled }
  answers: { backData: { selectedList: Filter; filled: Filled } }
}

// ---- rules that several filters share ----

/** Sends the index of the chosen option, not its value. */
export const placeOfOption = (row: FilterRow): Filter =>
  chosenOption(row) ? { [row.field]: Number(row.initialvalue) } : {}
/** Sends nothing for the option of value 0, which means all. */
export const unlessZero = (row: FilterRow): Filter => {
  const value = chosenOption(row)?.value ?? ''
  return Number(value) === 0 ? {} : { [row.field]: value }
}
