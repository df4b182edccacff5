import type { State } from '@/lists/states'

/** The states of most bills, as the tabs of their lists and the chip on their cards. */
export const billStates: readonly State[] = [
  { name: '全部', value: '' },
  { name: '草稿', value: 0 },
  { name: '已审核', value: 1 },
  { name: '已结算', value: 2 },
]
