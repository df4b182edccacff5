import { attempt, newMark } from '@/api'
import type { MallOrder } from '@/records/procurement'
import { toast } from '@/runtime/feedback'
import { findOrdered, type ProcureOrder } from './procureOrder'

type Placed = Pick<MallOrder, 'code' | 'companyId' | 'companyComno'>
interface Attempt {
  sent: ProcureOrder
  since: Date
  /** The same order is sent under the same mark, so that a backend that has it already makes no second one. */
  mark: string
  running?: Promise<Placed[] | undefined>
}
/**
 * Attempts of which nobody knows yet whether they were stored, by what is bought. They outlive the checkout: who goes
 * back and orders the same again means this one.
 */
const unsure = new Map<string, Attempt>()
const goodsOf = ({ item }: ProcureOrder) =>
  JSON.stringify(
    item.map(({ cid, comno, companyId, companyComno, itemcode, qty }) =>
      [cid, comno, companyId, companyComno, itemcode, qty].map(String),
    ),
  )
/** Orders whose making was seen; none of them can be what became of a later attempt. */
const seen = new Set<string>()

/** Orders once, whatever becomes of the answer. Gives the orders that were made, and nothing as long as none is known. */
export function placeOrder(sent: ProcureOrder): Promise<Placed[] | undefined> {
  const goods = goodsOf(sent)
  const known = unsure.get(goods)
  if (known?.running) return known.running
  const now = known ?? { sent, since: new Date(), mark: newMark() }
  unsure.set(goods, now)
  now.running = place(now, sent, Boolean(known)).then(({ placed, isOpen }) => {
    now.running = undefined
    if (isOpen) toast('订单可能已提交。再次提交会先核对，不会重复下单', 4000)
    else unsure.delete(goods)
    for (const { code } of placed ?? []) seen.add(code)
    return placed
  })
  return now.running
}

async function place(
  now: Attempt,
  sent: ProcureOrder,
  isAgain: boolean,
): Promise<{ placed?: Placed[]; isOpen?: boolean }> {
  if (isAgain) {
    const found = await findOrdered(now.sent, now.since, seen)
    if (!found) return { isOpen: true }
    if (found.length) {
      toast('上次提交的订单已成功，没有重复下单')
      return { placed: found }
    }
    if (JSON.stringify(now.sent) !== JSON.stringify(sent))
      Object.assign(now, { sent, since: new Date(), mark: newMark() })
  }
  const { reply, isLost } = await attempt<{ orderList?: { preCode: string; preCid: string; preComno: string }[] }>(
    'procureOrderssave',
    sent,
    now.mark,
  )
  if (reply) {
    const made = reply.data?.orderList ?? []
    return {
      placed: made.map(({ preCode, preCid, preComno }) => ({
        code: preCode,
        companyId: preCid,
        companyComno: preComno,
      })),
    }
  }
  if (!isLost) return {}
  const found = await findOrdered(sent, now.since, seen)
  return found?.length ? { placed: found } : { isOpen: true }
}
