import { onScopeDispose } from 'vue'
import { $u } from '@/api'
import { useShownRecord } from '@/lists/records'
import { isIn, type Life, takeStep } from '@/lists/steps'
import type { Bill } from '@/records/bills'
import { confirm, toast } from '@/runtime/feedback'
import { usePage } from '@/runtime/pages'
import type { BillDocument, BillStep } from './documents/document'

interface Shown {
  /** The bill that is shown, as it is now. */
  bill: () => Bill
  /** Something was typed that isn't stored. */
  isChanged: () => boolean
  /** Shows the stored bill in its place. */
  take: (stored: Bill) => void
}

/** The bill as it is stored now. */
export async function readBill({ operations, number, code }: BillDocument, bill: Bill) {
  const params = { [number]: bill[number], functioncode: bill.functioncode ?? code }
  return (await $u.run<Bill>(operations.load, params))?.data ?? undefined
}

/** For a page that is there for one step, given by its name or by the page: the step, and what became of it. */
export function useStepPage(document: BillDocument, which: string) {
  const step = document.steps.find(({ name, on }) => which === name || which === on)
  if (!step) throw new Error(`There is no step ${which}`)
  const life: Life<Bill> = {
    read: (bill) => readBill(document, bill),
    state: 'approval',
    kind: document.kind,
    key: document.number,
  }
  return { step: { ...step, on: undefined, changes: document.kind, fits: isIn<Bill>('approval', step.from) }, life }
}

/** Before what was typed is replaced by what is stored. */
export const askReload = (reason = '') =>
  confirm({
    message: `${reason}是否重新加载？未保存的内容将丢失。`,
    confirmText: '重新加载',
    cancelText: '保留',
  })

/** What the pages of a document share: reading a bill, taking a step of its life, and hearing of changes elsewhere. */
export function useDocument(document: BillDocument, { bill, isChanged, take }: Shown) {
  const page = usePage()
  const key: Bill = page.record('i') ?? page.record('e') ?? {}
  const { number } = document

  const numberOf = () => bill()[number] || key[number]
  const identity = (): Bill => ({ [number]: numberOf(), id: bill().id ?? key.id })
  const read = () => readBill(document, { ...key, ...bill(), [number]: numberOf() })

  let isClosed = false
  onScopeDispose(() => {
    isClosed = true
  })

  /** Reads the bill again; nothing that was typed here is replaced without asking. */
  async function refresh(reason = '') {
    if (isChanged() && !(await askReload(reason))) return
    const stored = await read()
    if (stored && !isClosed) take(stored)
  }
  const { changed, outdate } = useShownRecord(document.kind, number, numberOf, () => refresh('单据已在别处修改，'))

  return {
    page,
    key,
    identity,
    read,
    refresh,
    changed,
    outdate,
    step: (step: BillStep, from: Bill = bill()) =>
      takeStep({ sends: identity, ...step }, from, {
        read,
        state: 'approval',
        tell: (now) => now && changed(now),
      }),
  }
}

/** Said where a step may or may not have been taken. */
export const tellLost = () => toast('没有收到结果，请下拉刷新查看单据状态')
