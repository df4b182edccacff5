import type { Bill } from '@/records/bills'
import type { Line } from '@/records/goods'

/** What documents of the stock have in common. */

export const someGoods = (_bill: Bill, lines: Line[]) => (lines.length ? '' : '请选择商品')

/** They have no pictures, and no code that tells them apart. */
export const plain = ({ functioncode, imagesList, ...bill }: Bill): Bill => bill
