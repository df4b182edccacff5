import { computed, onScopeDispose, ref, shallowReactive, watch } from 'vue'
import { worker } from '@/api/host'
import type { BillEditorState } from '@/bills/useBillEditor'
import { askAct } from '@/components/askAct'
import type { Line } from '@/records/goods'
import { toast } from '@/runtime/feedback'
import { onPageHide } from '@/runtime/pages'
import { storage } from '@/runtime/storage'
import { basisOf, counts, readCounts, storeBasis, storeCount } from './unsaved'
import type { Counting } from './useCounting'

/** Counts that stand on a page now. */
const open = shallowReactive(new Set<string>())

/**
 * Keeps a count on the device with every piece, until it is saved. Whoever opens the page again, after the app was
 * closed or the phone went dead, goes on where they were.
 */
export function keepCount(editor: BillEditorState, counting: Counting) {
  const { document, bill, lines, state, isChanged, isDone } = editor
  const { scans, place } = counting
  const { cid, usercode, comno } = worker()
  const owner = [cid, usercode, comno].join()
  const number = () => bill.pstockcheckcode ?? ''
  if (!open.size) readCounts()
  const left = computed(() => counts.value.filter((one) => one.owner === owner && !open.has(one.id)))

  /** When the count that goes on here was left. */
  const resumed = ref<number>()
  /** False while the device has no room for it. */
  const isKept = ref(true)
  let id = `${Date.now()}${Math.random()}`

  // ---- writing: what changes at once, the whole when there is time ----

  /** The lines as they were written; none when nothing is. */
  let whole: Line[] = []
  let isWhole = true
  let basis: ReturnType<typeof editor.basis> | undefined
  let later: ReturnType<typeof setTimeout> | undefined
  const progress = () => {
    const { docdate, remarks } = bill
    return { id, at: Date.now(), header: { docdate, remarks }, scans: scans.value, place: place.value }
  }

  function write() {
    clearTimeout(later)
    isWhole = true
    const all = lines.value
    const isOpen = (isChanged() && all.length > 0) || scans.value.length > 0
    if (!isOpen) resumed.value = undefined
    whole = isOpen ? all : []
    isKept.value = storeCount(id, isOpen ? { ...progress(), owner, number: number(), lines: all } : undefined)
    if (isOpen) writeBasis()
  }
  function writeBasis() {
    const now = editor.basis()
    const isSame = basis?.read === now.read && basis.unanswered === now.unanswered && basis.first === now.first
    if (isSame) return
    if (storeBasis(id, now)) basis = now
    else isKept.value = false
  }
  function writeLatest() {
    const all = lines.value
    const changed = all.flatMap((line, at) => (line === whole[at] ? [] : [[at, line] as const]))
    // A save gives all lines their ids.
    if (all.length < whole.length || changed.length === all.length || changed.length > 40) return write()
    isKept.value = storage.set('unsavedLatest', { ...progress(), lines: changed })
    clearTimeout(later)
    later = setTimeout(write, 5000)
  }
  /** Once the screen shows what was counted. */
  let isDue = false
  function writeSoon() {
    isWhole = false
    if (isDue) return
    isDue = true
    requestAnimationFrame(() =>
      setTimeout(() => {
        isDue = false
        if (!isWhole) writeLatest()
      }),
    )
  }
  const writeNow = () => isWhole || write()
  // The app may be closed before the answer comes.
  watch(editor.sending, write, { flush: 'sync' })

  async function resume() {
    const count = left.value.find((one) => one.number === number())
    if (!count) return
    if (isDone.value) {
      storeCount(count.id)
      return toast('单据已审核，本机未保存的盘点没有计入')
    }
    const kept = basisOf(count.id) ?? editor.basis()
    await editor.goOn(kept, { ...count.header, [document.lines]: count.lines })
    scans.value = count.scans.map((scan) => (scan.why === 'asked' ? { ...scan, why: 'unanswered' } : scan))
    place.value = count.place
    resumed.value = count.at
    id = count.id
    write()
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

  onPageHide(writeNow)
  addEventListener('pagehide', writeNow)
  window.document.addEventListener('visibilitychange', writeNow)
  onScopeDispose(() => {
    removeEventListener('pagehide', writeNow)
    window.document.removeEventListener('visibilitychange', writeNow)
    writeNow()
    open.delete(id)
  })

  return {
    resumed,
    isKept,
    /** Drafts with counts that were never saved. */
    others: computed(() => left.value.filter((one) => one.number && one.number !== number())),
    async discard() {
      if (!(await askAct('放弃未保存的盘点？'))) return
      resumed.value = undefined
      scans.value = []
      await editor.giveUp()
      if (number()) return
      lines.value = []
      bill.remarks = ''
    },
  }
}
export type KeptCount = ReturnType<typeof keepCount>
