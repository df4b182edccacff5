import { computed, ref } from 'vue'
import type { RoutePath } from '@/routes'
import { openPage } from '@/runtime/pages'
import { type Filled, type Filter, type FilterUse, isNarrow } from './rowsToFilter'

/**
 * The filter of a list. `open` opens its page at `path` with what was entered last, and `take` gets the new conditions.
 */
export function useFilter(
  path: RoutePath | undefined,
  take: (conditions: Filter) => unknown,
  { filled: entered = {}, ...query }: FilterUse['query'] = {},
) {
  const filled = ref(entered)
  const start = JSON.stringify(entered)
  return {
    filled,
    /** Whether the user has narrowed the list. Conditions with which it has opened don't count. */
    isActive: computed(() => isNarrow(filled.value) && JSON.stringify(filled.value) !== start),
    drop() {
      filled.value = {}
    },
    /** `shown` are conditions that the list itself shows, such as its days. */
    open(shown?: Filled) {
      if (!path) return
      openPage(
        path,
        { ...query, filled: { ...filled.value, ...shown } },
        {
          backData(answer: FilterUse['answers']['backData']) {
            filled.value = answer.filled
            take(answer.selectedList)
          },
        },
      )
    },
  }
}
