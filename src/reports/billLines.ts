import { everyRow } from '@/api/everyRow'
import type { TradeBill, TradeLine } from '@/records/reports'
import { openedCards } from './opened'
import { ownShops } from './scope'

/** The lines of a bill, below its card. It may be of any shop. */
export const billLines = openedCards(({ poutcode }: TradeBill) =>
  everyRow<TradeLine>('statementAppSaledetail', { poutcode, comno: ownShops() }),
)
