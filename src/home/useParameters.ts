import { reactive, ref, shallowRef } from 'vue'
import { $u, attempt } from '@/api'
import { everyRow } from '@/api/everyRow'
import type { Parameter } from '@/records/parameters'

interface Group {
  name: string
  parameters: Parameter[]
}
const textOfValue = (value: unknown) => String(value ?? '')

/** What can be set, in groups, and what the user has changed of it. */
export function useParameters() {
  const groups = shallowRef<Group[]>([])
  const state = ref<'loading' | 'ready' | 'failed'>('loading')
  /** New values by the parameter's name, the first change first. */
  const changes = reactive(new Map<string, string>())

  /** The groups go by their place. Nothing can be changed before all of them are here. */
  async function read() {
    const named = await $u.run('systemGroupList')
    const replies = await Promise.all(
      (named?.data ?? []).map((_group, place) => everyRow('systemParameterPage', { size: 1000, groupId: place + 1 })),
    )
    if (!named || replies.includes(undefined)) return false
    groups.value = (named.data ?? []).map(({ name }, place) => ({
      name,
      parameters: replies[place] ?? [],
    }))
    forgetKept()
    return true
  }
  async function load() {
    state.value = 'loading'
    state.value = (await read()) ? 'ready' : 'failed'
  }

  function keep(values: Map<string, string>) {
    groups.value = groups.value.map(({ name, parameters }) => ({
      name,
      parameters: parameters.map((one) => ({ ...one, paramValue: values.get(one.paramName) ?? one.paramValue })),
    }))
    forgetKept()
  }
  /** What the backend has by now is no change any more. */
  function forgetKept() {
    for (const { paramName, paramValue } of groups.value.flatMap(({ parameters }) => parameters))
      if (changes.get(paramName) === textOfValue(paramValue)) changes.delete(paramName)
  }

  /** Sends all changes at once. True when they are kept; after a lost answer the backend is asked. */
  async function save() {
    const sent = [...changes].map(([paramName, paramValue]) => ({ paramName, paramValue }))
    const { reply, isLost } = await attempt('updateSystemParameter', sent)
    if (reply) keep(new Map(sent.map(({ paramName, paramValue }) => [paramName, paramValue])))
    else if (!isLost || !(await read())) return false
    return sent.every(({ paramName, paramValue }) => changes.get(paramName) !== paramValue)
  }

  return {
    groups,
    state,
    changes,
    /** Why they can't be kept. */
    refusal: () => (/^[0-4]$/.test(changes.get('SysPriceDecimalPlaces') ?? '2') ? '' : '价格小数位请输入0到4的整数'),
    load,
    save,
    shown: ({ paramName, paramValue }: Parameter) => changes.get(paramName) ?? textOfValue(paramValue),
    change({ paramName, paramValue }: Parameter, value: string) {
      if (value === textOfValue(paramValue)) changes.delete(paramName)
      else changes.set(paramName, value)
    },
  }
}
