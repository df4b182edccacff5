import { everyRow } from '@/api/everyRow'
import type { TradeBill, TradeLine } from '@/records/reports'
import { openedCards } from './opened'

/** The lines of a bill, below its card. */
export const billLines = openedCards(({ poutcode }: TradeBill) =>
  everyRow<TradeLine>('statementAppSaledetail', { poutcode }),
)
