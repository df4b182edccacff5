/** A state of a record: a tab of its list, and the chip on its card. */
export interface State {
  name: string
  /** Without a value the tab shows all records. */
  value?: string | number
}

const isState = (wanted: unknown) => (state: State) =>
  state.value !== undefined && state.value !== '' && String(state.value) === String(wanted)
export const stateOf = (value: unknown, states: readonly State[]) => states.find(isState(value))
/** The index of the tab for this state; the first one when there is none. */
export const tabOf = (value: unknown, states: readonly State[]) => Math.max(states.findIndex(isState(value)), 0)
