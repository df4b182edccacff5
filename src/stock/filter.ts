import { dateKeys, type RowSource } from '@/components/filter/rows'
import { screenFormFenlei } from '@/components/filter/screenRows'
import type { FilterRules } from '@/lists/rowsToFilter'

/** Conditions of goods in stock: two dates travel apart. One switch says whether goods that are sold out show. */
export const stockRows: RowSource = async (code) =>
  (await screenFormFenlei(code))
    ?.filter(({ field }) => field !== 'iszerostock')
    .map((row) => (row.picker === 'range' ? { ...row, keys: dateKeys(row.field) } : row))

export const stockRules: FilterRules = {
  salesqty: ({ fieldValue }) => ({ iszerostock: fieldValue ? '1' : '0' }),
}
