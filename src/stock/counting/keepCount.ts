import { computed, onScopeDispose, ref, shallowReactive, shallowRef, watch } from 'vue'
import { worker } from '@/api/host'
import type { BillEditorState } from '@/bills/useBillEditor'
import type { Bill } from '@/records/bills'
import type { Line } from '@/records/goods'
import { confirm, dialog } from '@/runtime/feedback'
import { storage } from '@/runtime/storage'
import type { Place } from '../line/count'
import type { Counting, Scan } from './useCounting'

/** A count that isn't saved, as it was left. */
interface Kept {
  id: string
  owner: string
  /** Of the draft that it belongs to; empty for a new one. */
  number: string
  at: number
  /** What the draft held before. */
  basis: string
  header: Pick<Bill, 'docdate' | 'remarks'>
  lines: Line[]
  scans: Scan[]
  place: Place
}
declare module '@/runtime/storage' {
  interface Stored {
    /** Outlives a session: who has counted for hours may have to sign in again. */
    unsaved: Kept[]
  }
}

const month = 30 * 86_400_000
const kept = shallowRef<Kept[]>([])
/** Counts that stand on a page now. */
const open = shallowReactive(new Set<string>())
const without = (id: string) => kept.value.filter((one) => one.id !== id)
function store(counts: Kept[]) {
  kept.value = counts
  storage.set('unsaved', counts)
}
const basisOf = (lines: Line[]) => JSON.stringify(lines.map(({ id, actualqty }) => [id, actualqty]))

const askWhich = () =>
  dialog({
    message: '单据已在别处修改，是否继续使用本机未保存的盘点？',
    confirmText: '继续使用',
    cancelText: '放弃',
  })

/**
 * Keeps a count on the device with every piece, until it is saved. Whoever opens the page again, after the app was
 * closed or the phone went dead, goes on where they were.
 */
export function keepCount({ bill, lines, state, isChanged, isDone, load }: BillEditorState, counting: Counting) {
  const { scans, place } = counting
  const { cid, usercode, comno } = worker()
  const owner = [cid, usercode, comno].join()
  const number = () => bill.pstockcheckcode ?? ''
  if (!open.size) kept.value = (storage.get('unsaved') ?? []).filter(({ at }) => at > Date.now() - month)
  const left = computed(() => kept.value.filter((one) => one.owner === owner && !open.has(one.id)))

  /** When the count that goes on here was left. */
  const resumed = ref<number>()
  let id = `${Date.now()}${Math.random()}`
  let basis = ''

  let isDue = false
  function write() {
    isDue = false
    const isOpen = (isChanged() && lines.value.length > 0) || scans.value.length > 0
    if (!isOpen) basis = basisOf(lines.value)
    const { docdate, remarks } = bill
    const now = { id, owner, number: number(), at: Date.now(), basis, header: { docdate, remarks } }
    const count = { ...now, lines: lines.value, scans: scans.value, place: place.value }
    store(isOpen ? [...without(id), count] : without(id))
  }
  /** Once the screen shows what was counted. */
  function writeSoon() {
    if (isDue) return
    isDue = true
    requestAnimationFrame(() => setTimeout(() => isDue && write()))
  }
  const writeNow = () => isDue && write()

  async function resume() {
    basis = basisOf(lines.value)
    const count = left.value.find((one) => one.number === number())
    if (!count) return
    const answer = isDone.value ? 'cancel' : count.basis === basis ? 'confirm' : await askWhich()
    if (answer === 'cancel') store(without(count.id))
    if (answer !== 'confirm') return
    Object.assign(bill, count.header)
    lines.value = count.lines
    scans.value = count.scans.map((scan) => (scan.why === 'asked' ? { ...scan, why: 'unanswered' } : scan))
    place.value = count.place
    resumed.value = count.at
    id = count.id
  }
  let isBegun = false
  watch(
    state,
    async (now) => {
      if (now !== 'ready' || isBegun) return
      isBegun = true
      await resume()
      open.add(id)
    },
    { immediate: true },
  )
  watch([lines, scans, place, () => bill.docdate, () => bill.remarks], () => isBegun && writeSoon())

  addEventListener('pagehide', writeNow)
  document.addEventListener('visibilitychange', writeNow)
  onScopeDispose(() => {
    removeEventListener('pagehide', writeNow)
    document.removeEventListener('visibilitychange', writeNow)
    writeNow()
    open.delete(id)
  })

  return {
    resumed,
    /** Drafts with counts that were never saved. */
    others: computed(() => left.value.filter((one) => one.number && one.number !== number())),
    async discard() {
      if (!(await confirm({ message: '放弃未保存的盘点？' }))) return
      resumed.value = undefined
      scans.value = []
      if (number()) return load()
      lines.value = []
      bill.remarks = ''
    },
  }
}
export type KeptCount = ReturnType<typeof keepCount>
