import { $u } from '@/api'
import { onRecordChanged } from '@/lists/records'

export interface Warehouse {
  location: string
  locationcode: string
}
export interface Bin {
  bin: string
  locationcounty?: string
  deliverysort?: string | number
}
export interface Unit {
  currentunit: string
  mateqty: number
}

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

/** Units, warehouses and bins that the lines of one page choose from. */
export function usePlaces() {
  return {
    units: once(async (unitscode) => {
      const reply = await $u.run<Unit[] | null>('itemUnitsList', { unitscode, current: 1, size: 99 })
      return reply?.data ?? undefined
    }),
    /** Where goods can go: none that is closed. */
    targets: once(
      async () =>
        (await $u.run<Warehouse[] | null>('locationList1', { status: 0, current: 1, size: 99 }))?.data ?? undefined,
    ),
    warehouses: once(async () => (await $u.run<Warehouse[] | null>('locationList', { id: 1 }))?.data ?? undefined),
    /** Those of a warehouse where goods go, which may be another shop's. */
    targetBins: once(async (locationcode) => {
      const reply = await $u.run<{ records?: Bin[] } | null>('binPage1', { locationcode, current: 1, size: 99 })
      return reply?.data?.records ?? undefined
    }),
    bins: once(async (locationcode) => {
      const reply = await $u.run<{ records?: Bin[] } | null>('binPage', { locationcode, current: 1, size: 200 })
      return reply?.data?.records ?? undefined
    }),
  }
}
export type Places = ReturnType<typeof usePlaces>
