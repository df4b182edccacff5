import { computed, reactive, ref, shallowRef } from 'vue'
import { $u, type CallName } from '@/api'
import { $T } from '@/common/tool'
import { useAction } from '@/components/useAction'
import { useLeaveGuard } from '@/components/useLeaveGuard'
import { type RecordKind, useShownRecord } from '@/lists/records'
import type { RoutePath } from '@/routes'
import { toast } from '@/runtime/feedback'
import { onPageShow, openPage, topPage, usePage } from '@/runtime/pages'
import { storage } from '@/runtime/storage'
import { useStore } from '@/store'
import { type Line, readLine } from './line'

export type Bill = Record<string, any>

/** How a payment method books a bill: at once, or on the party's account. */
export interface Payment {
  name: string
  isarrear: number | string
}

/** What the editor of one kind of bill does its own way; how it looks is up to BillEditor. */
export interface BillRules {
  kind: RecordKind
  /** Fields that hold the bill's number and its lines. */
  number: 'poutcode' | 'pincode'
  lines: 'outdList' | 'indList'
  /** A new bill. */
  blank: () => Bill
  operations: {
    load: CallName
    save: CallName
    update: CallName
    check: CallName
    settle: CallName
    /** Finds a bill that may have been saved though no answer came. */
    list: CallName
  }
  detailPage: RoutePath
  /** Why nobody may change this bill here. */
  locked?: (bill: Bill) => string
  /** The first thing that is missing. */
  missing: (bill: Bill, lines: Line[], payment: Payment) => string
  /** The bill as it is saved, checked and settled. */
  toSave: (bill: Bill, lines: Line[], payment: Payment) => Bill
  toCheck: (bill: Bill, payment: Payment) => Bill | Promise<Bill>
  toSettle: (bill: Bill) => Bill | Promise<Bill>
  totals: (lines: Line[]) => Bill
  /** Takes over a party that was chosen, or one that was just created. */
  takeParty: (bill: Bill, party: Line, payment: Payment) => void
}

export function useBillEditor(rules: BillRules) {
  const page = usePage()
  const store = useStore()
  const party = rules.lines === 'outdList' ? 'customercode' : 'suppliercode'
  const bill = reactive<Bill>(rules.blank())
  const lines = shallowRef<Line[]>([])
  const payment = reactive<Payment>({ name: '', isarrear: '' })
  /** Settles right after the check; off at every opening. */
  const settles = ref(false)
  const state = ref<'ready' | 'loading' | 'failed'>('ready')
  const uploading = ref(false)

  const key = page.record('e') ?? page.record('i')
  bill.docdate = $T.dateStr(true)

  let saved = ''
  const snapshot = () => JSON.stringify([bill, lines.value, payment.name])
  const isChanged = () => snapshot() !== saved

  function take(stored: Bill) {
    const { [rules.lines]: goods, ...header } = stored
    Object.assign(bill, header, { imagesList: stored.imagesList ?? [] })
    if (goods) lines.value = goods.map(readLine)
    payment.name = stored.acctype ?? ''
    payment.isarrear = stored.isarrear ?? ''
    saved = snapshot()
  }

  async function load(number: string = key?.[rules.number] ?? bill[rules.number]) {
    state.value = 'loading'
    const reply = await $u.run(rules.operations.load, {
      [rules.number]: number,
      functioncode: key?.functioncode ?? bill.functioncode,
    })
    if (reply?.data) take(reply.data)
    state.value = reply?.data ? 'ready' : 'failed'
  }
  saved = snapshot()
  if (key) load()

  // ---- changes from elsewhere ----

  const { changed, outdate } = useShownRecord(
    rules.kind,
    rules.number,
    () => bill[rules.number],
    () => load(),
  )
  onPageShow(() => {
    const created = storage.get('record')
    if (created) {
      storage.remove('record')
      rules.takeParty(bill, created, payment)
    }
  })

  useLeaveGuard(() => state.value === 'ready' && isChanged())

  // ---- saving ----

  /** A first save without an answer may have made the bill: it is looked for before it is made again. */
  let unanswered: Bill | undefined
  async function findSaved({ docdate, [party]: code }: Bill) {
    const reply = await $u.run(rules.operations.list, { current: 1, size: 20, approval: 0 })
    if (!reply) return false
    const found = reply.data?.records?.find(
      (row: Bill) => row.docdate === docdate && String(row[party]) === String(code),
    )
    if (found) Object.assign(bill, { id: found.id, [rules.number]: found[rules.number] })
    unanswered = undefined
    return true
  }

  async function keep(isCheck: boolean) {
    if (unanswered && !(await findSaved(unanswered))) return undefined
    const isNew = !bill[rules.number]
    const sent = rules.toSave({ ...bill }, lines.value, payment)
    const reply = isNew
      ? await $u.run(
          rules.operations.save,
          { ...sent, haswms: store.getWmsShow },
          { onUnanswered: () => (unanswered = sent) },
        )
      : await $u.run(rules.operations.update, sent)
    if (!reply) return undefined
    const stored: Bill = { ...sent, ...reply.data }
    take(stored)
    changed(stored)
    if (!isCheck) toast(isNew ? '保存成功' : '修改成功')
    return stored
  }

  async function check(stored: Bill) {
    const checked = await $u.run(rules.operations.check, await rules.toCheck({ ...stored }, payment), {
      // It may be checked all the same, and nothing that was typed is missing from what is stored.
      onUnanswered: () => load(),
    })
    if (!checked) return
    let done: Bill = checked.data
    if (settles.value) {
      const settled = await $u.run(rules.operations.settle, await rules.toSettle({ ...done }))
      done = settled?.data ?? done
    }
    saved = snapshot()
    outdate()
    changed(done)
    // Whoever has gone elsewhere meanwhile isn't fetched back.
    if (topPage.value === page) openPage(rules.detailPage, { i: done })
  }

  const [save, saving] = useAction(async (isCheck: boolean) => {
    if (state.value !== 'ready') return
    if (uploading.value) return toast('图片上传中，请稍候')
    const refusal = rules.locked?.(bill) || rules.missing(bill, lines.value, payment)
    if (refusal) return toast(refusal)
    const stored = await keep(isCheck)
    if (stored && isCheck) await check(stored)
  })

  return {
    bill,
    lines,
    payment,
    settles,
    state,
    uploading,
    saving,
    totals: computed(() => rules.totals(lines.value)),
    locked: computed(() => rules.locked?.(bill) ?? ''),
    /** Checked elsewhere: only the detail page has more to offer. */
    isDone: computed(() => Number(bill.approval ?? 0) > 0),
    load,
    save,
    takeParty: (party: Line) => rules.takeParty(bill, party, payment),
    showDetail: () =>
      openPage(rules.detailPage, { e: { [rules.number]: bill[rules.number], functioncode: bill.functioncode } }),
    setLine: (place: number, line: Line) => {
      lines.value = lines.value.map((other, at) => (at === place ? line : other))
    },
    removeLine: (place: number) => {
      lines.value = lines.value.filter((_line, at) => at !== place)
    },
  }
}
export type BillEditorState = ReturnType<typeof useBillEditor>
