import type { Tone } from '@/components/StateChip.vue'

/** A state of a record: a tab of its list, and the chip on its card. */
export interface State {
  name: string
  /** Without one it stands for all. */
  value?: string | number
  tone?: Tone
}

export const stateOf = (value: unknown, states: readonly State[]) =>
  states.find((state) => state.value !== undefined && state.value !== '' && String(state.value) === String(value))
