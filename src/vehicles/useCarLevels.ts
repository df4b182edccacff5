import { computed, ref, shallowRef } from 'vue'
import type { Car } from '@/records/cars'
import { coverScreen } from '@/runtime/taps'

/** The levels that lead from a brand to a car. The service behind them decides how many there are. */
export interface CarLevels {
  /** Gives undefined when it fails, after a message to the user. */
  brands: (word?: string) => Promise<CarOption[] | undefined>
  /** Gives the next level, or the car when nothing is left to choose. `path` are the choices, from the brand on. */
  next: (path: readonly CarOption[]) => Promise<Level | Car | undefined>
  /** The car as far as it is known from these choices. */
  carSoFar: (path: readonly CarOption[]) => Car
  /** Chooses by itself when a level has a single choice. */
  takesOnly?: boolean
}
/** An option of a level. Brands are the first level. */
export interface CarOption {
  name: string
  picture?: string
  /** The letter under which a brand is listed. */
  letter?: string
  /** Its data, for the requests of the service. */
  record: Record<string, any>
}
interface Level {
  title: string
  options: readonly CarOption[]
}
/** A made choice for other pages: the title of its level (选择车系) and its name. */
export interface Choice {
  value: string
  name: string
}

/** The state of a `CarChooser`: the choices made so far, and the levels. Calls `arrive` with the car. */
export function useCarLevels(source: CarLevels, arrive: (car: Car, way: Choice[]) => unknown) {
  const path = shallowRef<readonly CarOption[]>([])
  /** The levels that were read: one after the brand, and one after each choice. */
  const levels = shallowRef<readonly Level[]>([])
  /** The level whose choices are shown, or -1. */
  const open = ref(-1)
  const state = ref<'' | 'waiting' | 'failed'>('')

  const steps = computed(() =>
    levels.value.map(({ title, options }, place) => ({
      title,
      options,
      name: path.value[place + 1]?.name ?? '',
      isOnly: Boolean(source.takesOnly) && options.length === 1 && place + 1 < path.value.length,
    })),
  )

  let asked = 0
  /** Reads the level after the choices `to`, and drops all levels below. Chooses what is `known` by itself. */
  async function proceed(to: readonly CarOption[], known?: Car) {
    const run = ++asked
    path.value = to
    levels.value = levels.value.slice(0, to.length - 1)
    open.value = -1
    state.value = 'waiting'
    const next = await source.next(to)
    if (run !== asked) return
    state.value = next ? '' : 'failed'
    if (!next) return
    if (!('options' in next)) {
      const way = steps.value.map(({ title, name }) => ({ value: title, name }))
      return arrive(next, way)
    }
    levels.value = [...levels.value, next]
    coverScreen()
    const isOnly = source.takesOnly && next.options.length === 1
    const taken = next.options.find(({ name }) => isOnly || name === known?.series || name === known?.year)
    if (taken) await proceed([...to, taken], known)
    else open.value = levels.value.length - 1
  }

  /** Ignores the level that is being read, while an earlier one is open. */
  function pause() {
    asked++
    if (state.value === 'waiting') state.value = ''
  }
  /** Reads that level again, when the earlier choice stays. */
  function resume() {
    if (!state.value && levels.value.length < path.value.length) proceed(path.value)
  }

  return {
    steps,
    open,
    state,
    brand: computed(() => path.value[0]),
    /** The choices after which a level was read, and always the brand. */
    followed: () => path.value.slice(0, levels.value.length || 1),
    start: (brand: CarOption, known?: Car) => proceed([brand], known),
    choose: (level: number, option: CarOption) => proceed([...path.value.slice(0, level + 1), option]),
    retry: () => proceed(path.value),
    pause,
    resume,
    toggle(level: number) {
      open.value = open.value === level ? -1 : level
      if (open.value < 0) resume()
      else pause()
    },
  }
}
