import type { Choices } from '@/components/filter/rows'
import type { State } from '@/lists/states'

/** The states of documents that are checked and never settled. */
export const checkedStates: readonly State[] = [
  { name: '全部', value: '' },
  { name: '草稿', value: 0 },
  { name: '已审核', value: 1 },
]

/** The same for counts, which are in state 2 after their check. */
export const countStates: readonly State[] = [
  { name: '全部', value: '' },
  { name: '草稿', value: 0 },
  { name: '已审核', value: 2 },
]

export const voidState: State = { name: '作废', value: -1 }

/** The states as choices of a filter, with 全部 at the end. */
export const choicesOf = (states: readonly State[]): Choices =>
  [...states.slice(1), ...states.slice(0, 1)].map(({ name, value = '' }) => [name, value])
