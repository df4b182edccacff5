import { isGiven } from '@/common/text'
import { chosenOption, type FilterRow, isChoice } from '@/components/filter/rows'

export type Filter = Record<string, unknown>

/** What single rows add to the filter, by their field, where it isn't just their value. */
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

/** The first pair of days that ends before it starts. */
export const turnedRound = (rows: FilterRow[]) =>
  rows.find(({ picker, fieldValue }) => {
    if (picker !== 'days' && picker !== 'range') return false
    const [start = '', end = ''] = String(fieldValue ?? '').split('/')
    return Boolean(start && end) && end < start
  })

// ---- what was entered on a filter's page, to be there again when it is opened next ----

type Entered = Pick<FilterRow, 'fieldValue' | 'initialvalue' | 'comno' | 'code'>
/** By the first parameter that a row fills. */
export type Filled = Record<string, Entered>

const keyOf = ({ field, keys }: FilterRow) => keys?.[0] ?? field
const enteredIn = ({ fieldValue, initialvalue, comno, code }: FilterRow): Entered =>
  isChoice(fieldValue) ? { initialvalue } : { fieldValue, comno, code }

/** What is entered in these rows and didn't come with them. Days are told when there are none, too: of all time. */
export function changedRows(fresh: FilterRow[], rows: FilterRow[]): Filled {
  const before = new Set(fresh.map((row) => JSON.stringify([keyOf(row), enteredIn(row)])))
  const changed = rows.filter((row) => row.keys || !before.has(JSON.stringify([keyOf(row), enteredIn(row)])))
  return Object.fromEntries(changed.map((row) => [keyOf(row), enteredIn(row)]))
}
/** Whether any of it narrows a list. */
export const isNarrow = (filled: Filled) =>
  Object.values(filled).some(
    ({ fieldValue, initialvalue }) => isGiven(initialvalue ?? fieldValue) && fieldValue !== '/',
  )
export const fillRows = (rows: FilterRow[], filled: Filled): FilterRow[] =>
  rows.map((row) => ({ ...row, ...filled[keyOf(row)] }))

/** What the page of a filter takes and answers. */
export interface FilterUse {
  query: { code?: string; without?: string[]; screenType?: string; type?: string; filled?: Filled }
  answers: { backData: { selectedList: Filter; filled: Filled } }
}

// ---- rules that several filters share ----

/** The place of the chosen option, in place of its value. */
export const placeOfOption = (row: FilterRow): Filter =>
  chosenOption(row) ? { [row.field]: Number(row.initialvalue) } : {}
/** An option of value 0 means all. */
export const unlessZero = (row: FilterRow): Filter => {
  const value = chosenOption(row)?.value ?? ''
  return Number(value) === 0 ? {} : { [row.field]: value }
}
