import { $u } from '@/api'
import type { Bounds } from '@/mall/bounds'
import { putInCart } from '@/mall/putInCart'

/** Any whole number. The backend checks how many there are. */
export const anyNumber: Bounds = { least: 1, most: Number.POSITIVE_INFINITY, whole: true, few: '商品数量不能少于1' }

interface Wanted {
  itemId: number | string
  qty: number
}
/** True when the backend has enough of these goods. Otherwise it shows the reason. */
export const canOrder = async (wanted: Wanted[]) => Boolean(await $u.run('shopapiuserOmsOrderRecount', wanted))

export async function addToCart({ itemId, qty }: Wanted) {
  return (
    (await canOrder([{ itemId, qty }])) && putInCart('shopapiuserOrderCartSave', { addQty: qty, itemId, remarks: '' })
  )
}
