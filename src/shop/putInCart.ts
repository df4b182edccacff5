import { attempt, type CallName, newMark } from '@/api'
import { toast } from '@/runtime/feedback'

/** What was put in last, if no answer came. */
let unsure: { sent: string; mark: string } | undefined
/** Who has looked into the cart knows what is there, and means to put more in. */
export function cartWasSeen() {
  unsure = undefined
}

/** Puts goods into a cart. Who tries the same again after a lost answer has them there once. */
export async function putInCart(operation: CallName, goods: object) {
  const sent = JSON.stringify([operation, goods])
  const mark = unsure?.sent === sent ? unsure.mark : newMark()
  const { reply, isLost } = await attempt(operation, goods, mark)
  unsure = isLost ? { sent, mark } : undefined
  if (reply) toast('加入成功！')
  else if (isLost) toast('可能已加入，请在购物车核对数量')
}
