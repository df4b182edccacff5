import { chosenOption, type FilterRow, isChoice } from '@/components/filter/rows'

export type Filter = Record<string, unknown>

/** What single rows add to the filter, by their field, where it isn't just their value. */
export type FilterRules = Record<string, (row: FilterRow) => Filter>

const isFilled = (value: unknown) => value !== undefined && value !== null && value !== ''

/** A shop gives its code, a choice the value of the chosen option, two dates a parameter each. */
function conditionOf(row: FilterRow): Filter {
  const { field, fieldValue, comno, keys } = row
  if (keys) {
    const [start, end] = String(fieldValue).split('/')
    return { [keys[0]]: start, [keys[1]]: end }
  }
  return { [field]: isChoice(fieldValue) ? chosenOption(row)?.value : (comno ?? fieldValue) }
}

/** The conditions that a form's rows make. Rows without a value make none. */
export function rowsToFilter(rows: FilterRow[], rules: FilterRules = {}): Filter {
  const filter: Filter = {}
  for (const row of rows) {
    if (!isFilled(row.fieldValue)) continue
    const rule = rules[row.field]
    const parts = rule
      ? Object.entries(rule(row))
      : Object.entries(conditionOf(row)).filter(([, value]) => isFilled(value))
    for (const [key, value] of parts) filter[key] = value
  }
  return filter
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
