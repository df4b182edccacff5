import { is } from '@/common/text'
import { type State, stateOf } from '@/lists/states'
import type { Bill } from '@/records/bills'

/** The states of most bills, as the tabs of their lists and the chip on their cards. */
export const billStates: readonly State[] = [
  { name: '全部', value: '' },
  { name: '草稿', value: 0 },
  { name: '已审核', value: 1 },
  { name: '已结算', value: 2 },
]

/** The state of a bill. No list tells whether what was settled on account has been paid since: this says how it was settled. */
export function billState({ approval, isarrear }: Bill, states: readonly State[]): State | undefined {
  const state = stateOf(approval, states)
  return state?.name === '已结算' && is(isarrear, 1) ? { ...state, name: '挂账结算' } : state
}
