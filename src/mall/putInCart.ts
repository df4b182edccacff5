import type { Asks, CallName } from '@/api'
import { once } from '@/api/once'
import { toast } from '@/runtime/feedback'

const putting = once()
/** Called when the cart is shown. After that, the same goods are added again. */
export const cartWasSeen = putting.forget

/** Adds goods to a cart. True when it has worked. After a lost answer, trying again adds them only once. */
export async function putInCart<Name extends CallName>(operation: Name, goods: Asks<Name>) {
  const { reply, isLost } = await putting.send(operation, goods)
  if (reply) toast('加入成功！')
  else if (isLost) toast('可能已加入，请在购物车核对数量')
  return Boolean(reply)
}
