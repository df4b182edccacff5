import type { Bill } from '@/records/bills'
import type { Line } from '@/records/goods'

/** Refuses bills without goods. */
export const someGoods = (_bill: Bill, lines: Line[]) => (lines.length ? '' : '请选择商品')

/** A bill without the fields that the backend doesn't take for these documents. */
export const plain = ({ functioncode, imagesList, ...bill }: Bill): Bill => bill

/** The names of the warehouses or bins on the lines. For more than four, three of them and their number. */
export function everyPlace(lines: readonly Line[] = [], field: 'location' | 'bin' | 'tolocation' | 'tobin') {
  const places = [...new Set(lines.map((line) => line[field]).filter(Boolean))]
  return places.length > 4 ? `${places.slice(0, 3).join('、')}等${places.length}处` : places.join('、')
}
