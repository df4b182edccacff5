import type { ChosenBin } from '@/records/selling'
import { openPage } from '@/runtime/pages'

/** Has a bin of one's own shelves chosen. Who goes back without one leaves everything as it was. */
export const chooseBin = () =>
  new Promise<ChosenBin>((choose) => openPage('pages/order/entrepot', { typeItem: 1 }, { entrepotCode: choose }))
