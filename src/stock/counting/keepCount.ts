import { computed, onScopeDispose, ref, shallowReactive, watch } from 'vue'
import { worker } from '@/api/host'
import type { BillEditorState } from '@/bills/useBillEditor'
import { num } from '@/common/figures'
import type { Line } from '@/records/goods'
import { confirm, dialog } from '@/runtime/feedback'
import { onPageHide } from '@/runtime/pages'
import { storage } from '@/runtime/storage'
import { counts, readCounts, storeCount } from './unsaved'
import type { Counting } from './useCounting'

/** Counts that stand on a page now. */
const open = shallowReactive(new Set<string>())
const contentOf = (lines: Line[]) =>
  JSON.stringify(lines.map(({ itemcode, location, bin, actualqty }) => [itemcode, location, bin, num(actualqty)]))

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
  if (!open.size) readCounts()
  const left = computed(() => counts.value.filter((one) => one.owner === owner && !open.has(one.id)))

  /** When the count that goes on here was left. */
  const resumed = ref<number>()
  let id = `${Date.now()}${Math.random()}`
  let basis = ''

  // ---- writing: what changes at once, the whole when there is time ----

  /** The lines as they were written; none when nothing is. */
  let whole: Line[] = []
  let isWhole = true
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
    if (!isOpen) basis = contentOf(all)
    whole = isOpen ? all : []
    storeCount(id, isOpen ? { ...progress(), owner, number: number(), basis, lines: all } : undefined)
  }
  function writeLatest() {
    const all = lines.value
    const changed = all.flatMap((line, at) => (line === whole[at] ? [] : [[at, line] as const]))
    // A save gives all lines their ids.
    if (all.length < whole.length || changed.length === all.length || changed.length > 40) return write()
    storage.set('unsavedLatest', { ...progress(), lines: changed })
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

  async function resume() {
    basis = contentOf(lines.value)
    const count = left.value.find((one) => one.number === number())
    if (!count) return
    // A save whose answer was lost had worked.
    const isSaved = contentOf(count.lines) === basis && !count.scans.length
    const answer = isDone.value || isSaved ? 'cancel' : count.basis === basis ? 'confirm' : await askWhich()
    if (answer === 'cancel') storeCount(count.id)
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

  onPageHide(writeNow)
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
