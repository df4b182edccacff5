import { everyRow } from '@/api/everyRow'
import type { TradeBill } from '@/records/reports'
import { openedCards } from './opened'
import { ownShops } from './scope'

/** Reads the lines of a bill when its card is opened. The bill may be of any shop. */
export const billLines = openedCards(({ poutcode }: TradeBill) =>
  everyRow('statementAppSaledetail', { poutcode, comno: ownShops() }),
)
