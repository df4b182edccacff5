import { computed, ref, shallowRef } from 'vue'
import type { Car } from '@/records/cars'

/** From a brand to a car, one choice after another. How many there are, and what they are called, only its service knows. */
export interface Ladder {
  /** Nothing comes back when they can't be had: the user has been told why. */
  brands: (word?: string) => Promise<Rung[] | undefined>
  /** What can be chosen next, or the car when nothing is left to choose. The brand comes first. Nothing: as above. */
  next: (path: readonly Rung[]) => Promise<Level | Car | undefined>
  /** What is known of a car before its last choice. */
  carSoFar: (path: readonly Rung[]) => Car
  /** An only choice needs no tap. */
  takesOnly?: boolean
}
export interface Rung {
  name: string
  picture?: string
  /** Brands stand under the letter that they begin with. */
  letter?: string
  /** What its service knows it by. */
  record: Record<string, any>
}
interface Level {
  title: string
  rungs: readonly Rung[]
}
/** A choice that was made, as others read it: 选择车系, and which. */
export interface Choice {
  value: string
  name: string
}

/** Where somebody stands on a ladder. */
export function useLadder(ladder: Ladder, arrive: (car: Car, way: Choice[]) => unknown) {
  const path = shallowRef<readonly Rung[]>([])
  /** What could be chosen after the brand, and after each choice. */
  const levels = shallowRef<readonly Level[]>([])
  /** The level whose choices show; none when it is -1. */
  const open = ref(-1)
  const state = ref<'' | 'waiting' | 'failed'>('')

  const steps = computed(() =>
    levels.value.map(({ title, rungs }, place) => ({
      title,
      rungs,
      name: path.value[place + 1]?.name ?? '',
      isOnly: Boolean(ladder.takesOnly) && rungs.length === 1 && place + 1 < path.value.length,
    })),
  )

  let asked = 0
  /** What was chosen below goes with the choice that it hung on. What is `known` of the car is taken by itself. */
  async function go(to: readonly Rung[], known?: Car) {
    const run = ++asked
    path.value = to
    levels.value = levels.value.slice(0, to.length - 1)
    open.value = -1
    state.value = 'waiting'
    const next = await ladder.next(to)
    if (run !== asked) return
    state.value = next ? '' : 'failed'
    if (!next) return
    if (!('rungs' in next)) {
      const way = steps.value.map(({ title, name }) => ({ value: title, name }))
      return arrive(next, way)
    }
    levels.value = [...levels.value, next]
    const isOnly = ladder.takesOnly && next.rungs.length === 1
    const taken = next.rungs.find(({ name }) => isOnly || name === known?.series || name === known?.year)
    if (taken) await go([...to, taken], known)
    else open.value = levels.value.length - 1
  }

  /** Who looks at an earlier choice again isn't taken further by a late answer, */
  function halt() {
    asked++
    if (state.value === 'waiting') state.value = ''
  }
  /** and who leaves it as it is goes on. */
  function goOn() {
    if (!state.value && levels.value.length < path.value.length) go(path.value)
  }

  return {
    steps,
    open,
    state,
    brand: computed(() => path.value[0]),
    /** As far as the service has followed; the brand in any case. */
    followed: () => path.value.slice(0, levels.value.length || 1),
    start: (brand: Rung, known?: Car) => go([brand], known),
    choose: (level: number, rung: Rung) => go([...path.value.slice(0, level + 1), rung]),
    retry: () => go(path.value),
    halt,
    goOn,
    toggle(level: number) {
      open.value = open.value === level ? -1 : level
      if (open.value < 0) goOn()
      else halt()
    },
  }
}
