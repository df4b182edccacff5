/** The states of a bill, as the tabs of its list and the chip on its card. */
export interface BillState {
  name: string
  value: string | number
  tone?: 'idle' | 'warn' | 'good' | 'bad' | 'info'
}

export const billStates: BillState[] = [
  { name: '全部', value: '' },
  { name: '草稿', value: 0, tone: 'warn' },
  { name: '已审核', value: 1, tone: 'info' },
  { name: '已结算', value: 2, tone: 'good' },
]

export const stateOf = (approval: unknown, states = billStates) =>
  states.find(({ value }) => value !== '' && String(value) === String(approval))
