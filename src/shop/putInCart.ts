import type { Asks, CallName } from '@/api'
import { once } from '@/api/once'
import { toast } from '@/runtime/feedback'

const putting = once()
/** Who has looked into the cart knows what is there, and means to put more in. */
export const cartWasSeen = putting.forget

/** Puts goods into a cart. Who tries the same again after a lost answer has them there once. True when it has worked. */
export async function putInCart<Name extends CallName>(operation: Name, goods: Asks<Name>) {
  const { reply, isLost } = await putting.send(operation, goods)
  if (reply) toast('加入成功！')
  else if (isLost) toast('可能已加入，请在购物车核对数量')
  return Boolean(reply)
}
