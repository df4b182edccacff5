import { $u } from '@/api'
import type { TradeBill, TradeLine } from '@/records/reports'
import { openedCards } from './opened'

/** The lines of a bill, below its card. */
export const billLines = openedCards(async ({ poutcode }: TradeBill) => {
  const reply = await $u.run<{ records?: TradeLine[] }>('statementAppSaledetail', { poutcode, current: 1, size: 99 })
  return reply && (reply.data?.records ?? [])
})
