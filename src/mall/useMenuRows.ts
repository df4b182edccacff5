import { ref, shallowRef } from 'vue'

/** Reads the rows of a side menu. They are undefined until then. Calls `onRead` when they are there. */
export function useMenuRows<Row>(read: () => Promise<{ data?: Row[] | null } | undefined>, onRead?: () => unknown) {
  const rows = shallowRef<Row[]>()
  const hasFailed = ref(false)
  async function load() {
    hasFailed.value = false
    const reply = await read()
    hasFailed.value = !reply
    rows.value = reply && (reply.data ?? [])
    if (reply) onRead?.()
  }
  load()
  return { rows, hasFailed, load }
}
