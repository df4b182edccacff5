import { shallowReactive } from 'vue'
import { $u } from '@/api'
import { useAction } from '@/components/useAction'
import type { TradeBill, TradeLine } from '@/records/reports'

/** The lines of bills whose cards have been opened once. */
const known = shallowReactive(new WeakMap<TradeBill, { isOpen: boolean; lines: TradeLine[] }>())
export const linesOf = (bill: TradeBill) => known.get(bill)

/** Opens a bill's card, or closes it again. Lines that couldn't be had are asked for at the next tap. */
export const [toggleLines] = useAction(async (bill: TradeBill) => {
  const { isOpen, lines } = linesOf(bill) ?? { isOpen: false, lines: [] }
  if (lines.length) return known.set(bill, { isOpen: !isOpen, lines })
  const asked = { poutcode: bill.poutcode, current: 1, size: 99 }
  const reply = await $u.run<{ records?: TradeLine[] }>('statementAppSaledetail', asked)
  if (reply) known.set(bill, { isOpen: true, lines: reply.data?.records ?? [] })
})
