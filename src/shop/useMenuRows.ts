import { ref, shallowRef } from 'vue'

/** What a side menu names: nothing as long as it is on its way. Goods are only asked for once it is there. */
export function useMenuRows<Row>(read: () => Promise<{ data?: Row[] | null } | undefined>, ask?: () => unknown) {
  const rows = shallowRef<Row[]>()
  const hasFailed = ref(false)
  async function load() {
    hasFailed.value = false
    const reply = await read()
    hasFailed.value = !reply
    rows.value = reply && (reply.data ?? [])
    if (reply) ask?.()
  }
  load()
  return { rows, hasFailed, load }
}
