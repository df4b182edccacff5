import { computed } from 'vue'
import { useChosen } from '@/runtime/pages'
import type { PagedList } from './usePagedList'

/** The rows of a list that are ticked. The list needs a `rowKey`. */
export function useTicks<R extends object>({ rows, rowKey }: PagedList<R>, fits: (row: R) => boolean = () => true) {
  const chosen = useChosen<unknown[]>('ticked', [])
  const keys = computed(() => new Set(chosen.value))
  const isTicked = (row: R) => keys.value.has(rowKey!(row))
  const tickable = computed(() => rows.value.filter(fits))
  const ticked = computed(() => tickable.value.filter(isTicked))
  return {
    ticked,
    isTicked,
    areAll: computed(() => ticked.value.length > 0 && ticked.value.length === tickable.value.length),
    tick(row: R) {
      const key = rowKey!(row)
      chosen.value = isTicked(row) ? chosen.value.filter((one) => one !== key) : [...chosen.value, key]
    },
    tickAll() {
      chosen.value = tickable.value.map(rowKey!)
    },
    clear() {
      chosen.value = []
    },
  }
}
