import { computed, onScopeDispose, ref, shallowReactive, shallowRef, watch } from 'vue'
import { ownerOf, worker } from '@/api/host'
import type { BillEditorState } from '@/bills/useBillEditor'
import { num } from '@/common/figures'
import { askAct } from '@/components/askAct'
import type { DraftBasis } from '@/lists/useDraft'
import type { Bill } from '@/records/bills'
import type { Line } from '@/records/goods'
import { toast } from '@/runtime/feedback'
import { onPageHide } from '@/runtime/pages'
import { otherWindows, ownWindow } from '@/runtime/windows'
import { basisOf, type Count, counts, readCounts, storeBasis, storeCount, storeLatest } from './unsaved'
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
  const owner = ownerOf(worker())
  const number = () => bill.pstockcheckcode ?? ''
  readCounts()
  /** What goes on in another window was not left. */
  const isElsewhere = shallowRef<Awaited<ReturnType<typeof otherWindows>>>()
  const left = computed(() =>
    counts.value.filter((one) => one.owner === owner && !open.has(one.id) && !isElsewhere.value?.(one.window)),
  )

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
    const { docdate, remarks, comno } = bill
    return { id, owner, at: Date.now(), header: { docdate, remarks, comno }, scans: scans.value, place: place.value }
  }

  function write() {
    clearTimeout(later)
    isWhole = true
    const all = lines.value
    const isOpen = (isChanged() && all.length > 0) || scans.value.length > 0
    if (!isOpen) resumed.value = undefined
    whole = isOpen ? all : []
    isKept.value = storeCount(
      id,
      isOpen ? { ...progress(), window: ownWindow, number: number(), lines: all } : undefined,
    )
    if (isOpen) writeBasis()
  }
  function writeBasis() {
    const now = editor.basis()
    const isSame = basis?.read === now.read && basis.unanswered === now.unanswered && basis.first === now.first
    if (isSame) return
    if (storeBasis({ id, owner }, now)) basis = now
    else isKept.value = false
  }
  function writeLatest() {
    const all = lines.value
    const changed = all.flatMap((line, at) => (line === whole[at] ? [] : [[at, line] as const]))
    // A save gives all lines their ids.
    if (all.length < whole.length || changed.length === all.length || changed.length > 40) return write()
    isKept.value = storeLatest(id, { ...progress(), lines: changed })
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

  /** Earlier versions wrote no more of the draft than how much was counted where. */
  function earlierBasis(count: Count): DraftBasis<Bill> {
    const now = editor.basis()
    if (!count.basis) return now
    const stored = (now.read[document.lines] ?? []) as Line[]
    const rows = JSON.parse(count.basis).map(([itemcode, location, bin, actualqty]: Line[keyof Line][]) => {
      const isHere = (line: Line) => line.itemcode === itemcode && line.location === location && line.bin === bin
      const line = stored.find(isHere) ?? count.lines.find(isHere)
      return { ...line, itemcode, location, bin, actualqty, qty: num(actualqty) - num(line?.stockqty) }
    })
    return { ...now, read: { ...now.read, [document.lines]: rows } }
  }

  async function resume() {
    isElsewhere.value = await otherWindows()
    const count = left.value.find((one) => one.number === number())
    // Another page may be looking for one, too.
    open.add(count?.id ?? id)
    if (!count) return
    id = count.id
    if (isDone.value) {
      storeCount(id)
      return toast('单据已审核，本机未保存的盘点没有计入')
    }
    const kept = basisOf(count.id) ?? earlierBasis(count)
    await editor.goOn(kept, { ...count.header, [document.lines]: count.lines })
    scans.value = count.scans.map((scan) => (scan.why === 'asked' ? { ...scan, why: 'unanswered' } : scan))
    place.value = count.place
    resumed.value = count.at
    write()
  }
  let isBegun = false
  /** What the page gets back meanwhile may belong to the count that goes on. */
  let isResumed = false
  watch(
    state,
    async (now) => {
      if (now !== 'ready' || isBegun) return
      isBegun = true
      await resume()
      isResumed = true
      writeSoon()
    },
    { immediate: true },
  )
  watch([lines, scans, place, () => bill.docdate, () => bill.remarks], () => isResumed && writeSoon())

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
