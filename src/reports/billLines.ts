import { everyRow } from '@/api/everyRow'
import type { TradeBill } from '@/records/reports'
import { openedCards } from './opened'
import { ownShops } from './scope'

/** The lines of a bill, below its card. It may be of any shop. */
export const billLines = openedCards(({ poutcode }: TradeBill) =>
  everyRow('statementAppSaledetail', { poutcode, comno: ownShops() }),
)
