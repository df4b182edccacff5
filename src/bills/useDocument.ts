import { onScopeDispose } from 'vue'
import { $u, type CallName } from '@/api'
import { useShownRecord } from '@/lists/records'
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

/** What the pages of a document share: reading a bill, taking a step of its life, and hearing of changes elsewhere. */
export function useDocument(document: BillDocument, { bill, isChanged, take }: Shown) {
  const page = usePage()
  const key: Bill = page.record('i') ?? page.record('e') ?? {}
  const { number } = document

  const numberOf = () => bill()[number] || key[number]
  const identity = (): Bill => ({ [number]: numberOf(), id: bill().id ?? key.id })
  const read = async () => {
    const functioncode = bill().functioncode ?? key.functioncode ?? document.code
    return (await $u.run<Bill>(document.operations.load, { [number]: numberOf(), functioncode }))?.data ?? undefined
  }

  let isClosed = false
  onScopeDispose(() => {
    isClosed = true
  })

  /** Reads the bill again; nothing that was typed here is replaced without asking. */
  async function refresh(reason = '') {
    const message = `${reason}是否重新加载？未保存的内容将丢失。`
    if (isChanged() && !(await confirm({ message, confirmText: '重新加载', cancelText: '保留' }))) return
    const stored = await read()
    if (stored && !isClosed) take(stored)
  }
  const { changed, outdate } = useShownRecord(document.kind, number, numberOf, () => refresh('单据已在别处修改，'))

  /**
   * Sends what changes the bill, once, and gives the bill as it then is. A refusal may mean that somebody was faster,
   * and a lost answer hides what was done: the stored bill tells. Gives nothing when the bill is as it was, and "lost"
   * when nobody knows.
   */
  async function send(operation: CallName, sent: Bill): Promise<Bill | 'lost' | undefined> {
    const before = Number(bill().approval ?? 0)
    const reply = await $u.run<Bill>(operation, sent)
    const after = reply ? { ...sent, ...reply.data } : await read()
    if (!after) return 'lost'
    if (!reply && Number(after.approval ?? 0) === before) return undefined
    changed(after)
    return after
  }

  return {
    page,
    key,
    identity,
    read,
    refresh,
    send,
    changed,
    outdate,
    isClosed: () => isClosed,
    async step({ operation, sends, may }: BillStep, from: Bill = bill()) {
      if (may && !(await may(from))) return undefined
      return send(operation, sends ? await sends({ ...from }) : identity())
    },
  }
}

/** Said where a step may or may not have been taken. */
export const tellLost = () => toast('没有收到结果，请下拉刷新查看单据状态')
