import type { ChosenBin } from '@/records/selling'
import { openPage } from '@/runtime/pages'

/** Lets the user choose a bin of his shelves. It never resolves when he goes back without one. */
export const chooseBin = () =>
  new Promise<ChosenBin>((choose) => openPage('pages/order/entrepot', { typeItem: 1 }, { entrepotCode: choose }))
