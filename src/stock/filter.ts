import { dateKeys, type RowSource } from '@/components/filter/rows'
import { screenFormFenlei, screenRows } from '@/components/filter/screenRows'
import type { FilterRules } from '@/lists/rowsToFilter'

/** Conditions of goods in stock: two dates travel apart. */
const apart =
  (rows: RowSource): RowSource =>
  async (code) =>
    (await rows(code))?.map((row) => (row.picker === 'range' ? { ...row, keys: dateKeys(row.field) } : row))

export const pickerRows = apart(screenRows)

/** Whether goods that are sold out show is asked once: the backend may have a switch for it. */
export const stockRows: RowSource = async (code) => {
  const rows = await apart(screenFormFenlei)(code)
  const hasSwitch = rows?.some(({ field }) => field === 'salesqty')
  return hasSwitch ? rows?.filter(({ field }) => field !== 'iszerostock') : rows
}
export const stockRules: FilterRules = {
  salesqty: ({ fieldValue }) => ({ iszerostock: fieldValue ? '1' : '0' }),
}
