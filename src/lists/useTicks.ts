import { computed, shallowRef, watch } from 'vue'
import { askLeave } from '@/components/askAct'
import { onTyped, usePage } from '@/runtime/pages'
import type { PagedList } from './usePagedList'

/** Fewer are ticked again in no time, and all of them with one tap. */
const several = 4

/** The rows of a list that are ticked, which need a `rowKey`. Many taps are work: they are asked about, and come back with the page. */
export function useTicks<R extends object>(list: PagedList<R>, fits: (row: R) => boolean = () => true) {
  const { rows, rowKey, answered, hasMore } = list
  const { above } = usePage()
  const left = above?.ticked as { keys: unknown[] } | undefined
  delete above?.ticked
  const keys = shallowRef(new Set(left?.keys))
  const tickable = computed(() => rows.value.filter(fits))
  const isTicked = (row: R) => keys.value.has(rowKey!(row))
  const ticked = computed(() => tickable.value.filter(isTicked))
  const areAll = computed(() => ticked.value.length > 0 && ticked.value.length === tickable.value.length)
  /** What is no longer there is done, here or by a colleague. A search only hides it. */
  let whole: string | undefined
  watch(rows, () => {
    if (!answered.value || hasMore.value) return
    const question = JSON.stringify(list.question())
    whole ??= question
    if (question === whole) keys.value = new Set(ticked.value.map(rowKey!))
  })
  onTyped({
    inBox: true,
    isChanged: () => keys.value.size >= several && !areAll.value,
    keeps: () => ({ ticked: { keys: [...keys.value] } }),
    asks: askLeave,
  })
  return {
    ticked,
    isTicked,
    areAll,
    tick(row: R) {
      const now = new Set(keys.value)
      const key = rowKey!(row)
      if (!now.delete(key)) now.add(key)
      keys.value = now
    },
    tickAll() {
      keys.value = new Set(tickable.value.map(rowKey!))
    },
    clear() {
      keys.value = new Set()
    },
  }
}
