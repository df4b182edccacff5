import type { CallName, CallOptions } from '@/api'
import { everyRow } from '@/api/everyRow'
import type { Field } from '@/components/form/rows'

/** A list whose latest rows come first. What was there before a save can't be what the save has made. */
export function latestIn<R extends object>(list: CallName, key: Field<R>, asks: () => object = () => ({})) {
  const read = (until: (row: R) => boolean, options?: CallOptions) =>
    everyRow<R>(list, { size: 20, ...asks() }, { until, ...options })
  return {
    /** The keys of those on the first page. */
    known: async (options?: CallOptions) => (await read(() => true, options))?.map((row) => row[key]),
    /** What has come since these were there. */
    async since(older: readonly unknown[]) {
      const isOlder = (row: R) => older.includes(row[key])
      return (await read(isOlder))?.filter((row) => !isOlder(row))
    },
  }
}
