import type { Choices } from '@/components/filter/rows'
import type { State } from '@/lists/states'

/** The states of documents that are checked and never settled. */
export const checkedStates: readonly State[] = [
  { name: '全部', value: '' },
  { name: '草稿', value: 0 },
  { name: '已审核', value: 1 },
]

/** Where the books follow at once, the check is also their confirmation. */
export const countStates: readonly State[] = [
  { name: '全部', value: '' },
  { name: '草稿', value: 0 },
  { name: '已审核', value: 2 },
]

export const voidState: State = { name: '作废', value: -1 }

/** The same for a filter. */
export const choicesOf = (states: readonly State[]): Choices =>
  [...states.slice(1), ...states.slice(0, 1)].map(({ name, value = '' }) => [name, value])
