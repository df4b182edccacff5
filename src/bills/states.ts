import { is } from '@/common/text'
import { type State, stateOf } from '@/lists/states'
import type { Bill } from '@/records/bills'

/** The states of most documents: the tabs of their lists, and the chips on bills. */
export const billStates: readonly State[] = [
  { name: '全部', value: '' },
  { name: '草稿', value: 0 },
  { name: '已审核', value: 1 },
  { name: '已结算', value: 2 },
]

/** The state of a bill. One that was settled on account is "挂账结算", also after it was paid: lists don't know that. */
export function billState({ approval, isarrear }: Bill, states: readonly State[]): State | undefined {
  const state = stateOf(approval, states)
  return state?.name === '已结算' && is(isarrear, 1) ? { ...state, name: '挂账结算' } : state
}
