import { ref, shallowRef, toRaw } from 'vue'
import { $u } from '@/api'
import { worker } from '@/api/host'
import type { GoodsCategory } from '@/records/goods'

/** The last tree, by user. */
const latest = new WeakMap<object, GoodsCategory[]>()

/** Reads all categories. Those of the last time show until the answer is here. */
export function useCategoryTree() {
  const user = toRaw(worker())
  const known = latest.get(user)
  const tree = shallowRef(known ?? [])
  const state = ref<'loading' | 'ready' | 'failed'>(known ? 'ready' : 'loading')

  let asked = 0
  async function load() {
    const turn = ++asked
    const reply = await $u.run('AttributeTypeTree')
    if (turn !== asked) return
    state.value = reply ? 'ready' : 'failed'
    if (!reply) return
    const found = reply.data ?? []
    // A new tree would close the open branches.
    if (JSON.stringify(found) !== JSON.stringify(tree.value)) tree.value = found
    latest.set(user, found)
  }
  return { tree, state, load }
}
