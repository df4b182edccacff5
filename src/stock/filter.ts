import { dateKeys, type RowSource } from '@/components/filter/rows'
import { screenFormFenlei, screenRows } from '@/components/filter/screenRows'
import type { FilterRules } from '@/lists/rowsToFilter'

/** Sends the two dates of a range as two parameters. */
const splitRanges =
  (rows: RowSource): RowSource =>
  async (code) =>
    (await rows(code))?.map((row) => (row.picker === 'range' ? { ...row, keys: dateKeys(row.field) } : row))

export const pickerRows = splitRanges(screenRows)

/** The filter rows of stock lists. Our row for sold-out goods is left out when the backend has one, too. */
export const stockRows: RowSource = async (code) => {
  const rows = await splitRanges(screenFormFenlei)(code)
  const hasSwitch = rows?.some(({ field }) => field === 'salesqty')
  return hasSwitch ? rows?.filter(({ field }) => field !== 'iszerostock') : rows
}
export const stockRules: FilterRules = {
  salesqty: ({ fieldValue }) => ({ iszerostock: fieldValue ? '1' : '0' }),
}
