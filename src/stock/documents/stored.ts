import type { Bill } from '@/records/bills'
import type { Line } from '@/records/goods'

/** What documents of the stock have in common. */

export const someGoods = (_bill: Bill, lines: Line[]) => (lines.length ? '' : '请选择商品')

/** They have no pictures, and no code that tells them apart. */
export const plain = ({ functioncode, imagesList, ...bill }: Bill): Bill => bill

/** The places that a bill's lines name, each of them once. Of many it says how many there are. */
export function everyPlace(lines: readonly Line[] = [], field: 'location' | 'bin' | 'tolocation' | 'tobin') {
  const places = [...new Set(lines.map((line) => line[field]).filter(Boolean))]
  return places.length > 4 ? `${places.slice(0, 3).join('、')}等${places.length}处` : places.join('、')
}
