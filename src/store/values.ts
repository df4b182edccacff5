import { computed, reactive } from 'vue'
import type { Car } from '@/records/cars'
import { type Stored, type StoredName, storage } from '@/runtime/storage'

const isFilled = (value: unknown) =>
  Array.isArray(value) ? value.length > 0 : value !== null && value !== undefined && value !== '' && value !== 0

/**
 * The values of a store, with functions to set them. The `mirrored` ones are also kept in the storage, under their own
 * name, and are read from there while the store has none.
 */
export function storeValues<State extends object, Mirrored extends object>(
  defaults: () => State,
  mirrored: () => Mirrored,
) {
  const state = reactive(defaults()) as State
  const kept = reactive(mirrored()) as Mirrored
  const has = (key: keyof Mirrored & string) =>
    key.startsWith('vehicle') ? (kept[key] as Car).modelName !== '' : isFilled(kept[key])

  return {
    state,
    set:
      <Key extends keyof State>(key: Key) =>
      (value: State[Key]) => {
        state[key] = value
      },
    setStored:
      <Key extends keyof State & StoredName>(key: Key) =>
      (value: State[Key] & Stored[Key]) => {
        state[key] = value
        storage.set(key, value)
      },
    keep:
      <Key extends keyof Mirrored & StoredName>(key: Key) =>
      (value: Mirrored[Key]) => {
        kept[key] = value
        storage.set(key, value as Stored[Key])
      },
    /** The store's value, else the stored one, else the default. */
    read: <Key extends keyof Mirrored & StoredName>(key: Key) =>
      computed(() => (has(key) ? kept[key] : ((storage.get(key) as Mirrored[Key] | undefined) ?? kept[key]))),
    forget: () => {
      Object.assign(state, defaults())
      Object.assign(kept, mirrored())
    },
  }
}
