import { computed, ref } from 'vue'
import type { RoutePath } from '@/routes'
import { openPage } from '@/runtime/pages'
import { type Filled, type Filter, type FilterUse, isNarrow } from './rowsToFilter'

/** The filter of a list: its page opens with what was entered last, until the list drops it. */
export function useFilter(
  path: RoutePath | undefined,
  take: (conditions: Filter) => unknown,
  { filled: entered = {}, ...query }: FilterUse['query'] = {},
) {
  const filled = ref(entered)
  const start = JSON.stringify(entered)
  return {
    filled,
    /** What a list begins with was chosen by nobody. */
    isActive: computed(() => isNarrow(filled.value) && JSON.stringify(filled.value) !== start),
    drop() {
      filled.value = {}
    },
    /** Lists that show some conditions themselves say what these are now. */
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
