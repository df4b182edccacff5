/** A state of a record: a tab of its list, and the chip on its card. */
export interface State {
  name: string
  /** Without one it stands for all. */
  value?: string | number
}

const isState = (wanted: unknown) => (state: State) =>
  state.value !== undefined && state.value !== '' && String(state.value) === String(wanted)
export const stateOf = (value: unknown, states: readonly State[]) => states.find(isState(value))
/** The tab of the state that a page is opened for; the first one without it. */
export const tabOf = (value: unknown, states: readonly State[]) => Math.max(states.findIndex(isState(value)), 0)
