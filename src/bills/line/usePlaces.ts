import { $u, inShop } from '@/api'
import { everyRow } from '@/api/everyRow'
import { onRecordChanged } from '@/lists/records'

/** Asks once for each key, until somebody changes what can be chosen; a question that failed is asked again next time. */
function once<Value>(ask: (key: string) => Promise<Value | undefined>) {
  const answers = new Map<string, Promise<Value | undefined>>()
  onRecordChanged('dictionary', () => answers.clear())
  return (key = '') => {
    const known = answers.get(key) ?? ask(key)
    answers.set(key, known)
    known.then((value) => value ?? answers.delete(key))
    return known
  }
}

/** Units, warehouses and bins that the lines of one page choose from: those of the shop that its bill belongs to. */
export function usePlaces(shop: () => string | undefined) {
  return {
    shop,
    units: once((unitscode) => everyRow('itemUnitsList', { unitscode, ...inShop(shop()) })),
    /** Where goods can go: none that is closed. */
    targets: once(() => everyRow('locationList1', { status: 0, ...inShop(shop()) })),
    warehouses: once(async () => (await $u.run('locationList', { id: 1, ...inShop(shop()) }))?.data ?? undefined),
    /** Those of a warehouse where goods go, which may be another shop's. */
    targetBins: once((locationcode) => everyRow('binPage1', { locationcode })),
    bins: once((locationcode) => everyRow('binPage', { locationcode, ...inShop(shop()) })),
  }
}
export type Places = ReturnType<typeof usePlaces>
