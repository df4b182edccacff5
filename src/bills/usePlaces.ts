import { $u } from '@/api'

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

/** Asks once for each key; a question that failed is asked again next time. */
function once<Value>(ask: (key: string) => Promise<Value | undefined>) {
  const answers = new Map<string, Promise<Value | undefined>>()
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
    units: once<Unit[]>(
      async (unitscode) => (await $u.run('itemUnitsList', { unitscode, current: 1, size: 99 }))?.data ?? undefined,
    ),
    warehouses: once<Warehouse[]>(async () => (await $u.run('locationList', { id: 1 }))?.data ?? undefined),
    bins: once<Bin[]>(
      async (locationcode) =>
        (await $u.run('binPage', { locationcode, current: 1, size: 200 }))?.data?.records ?? undefined,
    ),
  }
}
export type Places = ReturnType<typeof usePlaces>
