import { dateKeys, type RowSource } from '@/components/filter/rows'
import { screenFormFenlei, screenRows } from '@/components/filter/screenRows'
import type { FilterRules } from '@/lists/rowsToFilter'

/** Conditions of goods in stock: two dates travel apart. */
const apart =
  (rows: RowSource): RowSource =>
  async (code) =>
    (await rows(code))?.map((row) => (row.picker === 'range' ? { ...row, keys: dateKeys(row.field) } : row))

export const pickerRows = apart(screenRows)

/** One switch says whether goods that are sold out show. */
export const stockRows: RowSource = async (code) =>
  (await apart(screenFormFenlei)(code))?.filter(({ field }) => field !== 'iszerostock')
export const stockRules: FilterRules = {
  salesqty: ({ fieldValue }) => ({ iszerostock: fieldValue ? '1' : '0' }),
}
