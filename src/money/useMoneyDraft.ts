import { computed, ref, shallowRef } from 'vue'
import { $u, attempt } from '@/api'
import { askReload } from '@/bills/useDocument'
import { num } from '@/common/figures'
import { $sys } from '@/common/sys'
import { useAction } from '@/components/useAction'
import { useLeaveGuard } from '@/components/useLeaveGuard'
import { findSaved } from '@/lists/findSaved'
import { useShownRecord } from '@/lists/records'
import { takeStep } from '@/lists/steps'
import type { MoneyBill, MoneyLine } from '@/records/money'
import type { RoutePath } from '@/routes'
import { toast } from '@/runtime/feedback'
import { openPage, usePage } from '@/runtime/pages'
import { type MoneyDocument, mayEnter, totalOf } from './document'

/** The life of a draft: loaded or new, filled in, saved and checked. `checked` goes on with its number. */
export function useMoneyDraft(document: MoneyDocument, checked: (number: string) => unknown) {
  const { number, total, operations, rights, kind } = document
  const page = usePage()
  const bill = shallowRef<MoneyBill>({
    approval: 0,
    [number]: page.text(number) || undefined,
    remarks: '',
    detailsList: [],
    [total]: 0,
    ...document.blank(),
  })
  const state = ref<'ready' | 'loading' | 'failed'>('ready')

  const snapshot = () => JSON.stringify(bill.value)
  let saved = snapshot()
  const isChanged = () => state.value === 'ready' && snapshot() !== saved
  useLeaveGuard(isChanged)
  const change = (fields: Partial<MoneyBill>) => {
    bill.value = { ...bill.value, ...fields }
  }
  function show(stored: MoneyBill) {
    change({ ...stored, detailsList: stored.detailsList?.map((line) => ({ ...line, image: line.image ?? [] })) ?? [] })
    saved = snapshot()
    state.value = 'ready'
  }

  const read = async (asked: MoneyBill = bill.value) =>
    (await $u.run<MoneyBill>(operations.load, { [number]: asked[number] }))?.data ?? undefined
  async function load() {
    state.value = 'loading'
    const stored = await read()
    if (stored) show(stored)
    else state.value = 'failed'
  }
  if (bill.value[number]) load()
  /** It was changed elsewhere; nothing that was typed here is replaced without asking. */
  async function refresh() {
    if (!isChanged() || (await askReload('单据已在别处修改，'))) await load()
  }
  const { changed } = useShownRecord(kind, number, () => bill.value[number], refresh)

  // ---- saving ----

  let unanswered: { sent: MoneyBill; typed: string } | undefined
  const adopt = ({ id, approval, [number]: code }: MoneyBill) => change({ id, approval, [number]: code })
  async function lookForIt(sent: MoneyBill) {
    const result = await findSaved(sent, {
      list: operations.list,
      fields: ['docdate', 'customercode', 'usercode', 'remarks'],
      read,
      linesOf: ({ detailsList }) => detailsList.map(({ charge, payoutamount }) => [charge, num(payoutamount)]),
    })
    if (result?.found) {
      adopt(result.found)
      changed(result.found)
    }
    if (result) unanswered = undefined
    return Boolean(result)
  }
  /** A refusal may mean that somebody was faster: then there is nothing to save here any more. */
  async function showIfMoved() {
    const now = await read()
    if (!now || Number(now.approval) === Number(bill.value.approval)) return
    show(now)
    changed(now)
  }
  /** True when it is stored as it is shown. */
  async function keep(isCheck: boolean) {
    const isOutdated = unanswered && unanswered.typed !== snapshot()
    if (unanswered && !(await lookForIt(unanswered.sent))) return false
    if (!isDraft.value) {
      // The save that had no answer has checked it, too.
      if (isOutdated) toast('单据已提交，之后的修改没有保存')
      saved = snapshot()
      return true
    }
    const isNew = !bill.value[number]
    const typed = snapshot()
    const approval = isCheck && isNew && document.checksNew ? 1 : bill.value.approval
    const sent = { ...bill.value, approval }
    const { reply, isLost } = await attempt<MoneyBill>(
      isNew ? operations.save : operations.update,
      document.toSave(sent),
    )
    if (!reply) {
      if (isNew && isLost) unanswered = { sent, typed }
      if (!isNew && !isLost) await showIfMoved()
      return false
    }
    const isSame = snapshot() === typed
    adopt({ ...bill.value, ...reply.data })
    if (isSame) saved = snapshot()
    changed(bill.value)
    if (!isCheck) toast(document.says[isNew ? 0 : 1])
    return true
  }

  const isDraft = computed(() => Number(bill.value.approval ?? 0) === 0)
  async function check() {
    const step = { name: '审核', operation: operations.check, sends: document.toCheck, done: document.says[2] }
    const outcome = await takeStep(step, bill.value, { read, state: 'approval', tell: (now) => now && changed(now) })
    if (outcome?.record) show(outcome.record)
    // Nobody knows whether it is checked: it has to be read first.
    if (outcome?.state === 'lost') state.value = 'failed'
  }
  const [save, saving] = useAction(async (isCheck: boolean) => {
    if (state.value !== 'ready') return
    const refusal = document.missing(bill.value)
    if (refusal) return toast(refusal)
    if (!(await keep(isCheck))) return
    if (isCheck && isDraft.value) await check()
    // Whoever has gone elsewhere meanwhile isn't fetched back.
    if (!isDraft.value && page.isOnTop) showChecked()
  })
  const showChecked = () => checked(String(bill.value[number]))

  const editLines = () =>
    openPage<RoutePath>(
      document.pages.lines,
      { i: bill.value.detailsList },
      {
        backData: ({ selectedList }: { selectedList: MoneyLine[] }) =>
          change({ detailsList: selectedList, [total]: totalOf(selectedList) }),
      },
    )

  return {
    document,
    bill,
    state,
    saving,
    isDraft,
    isOpen: computed(() => isDraft.value && mayEnter(document)),
    mayDraft: $sys(rights.draft),
    mayCheck: $sys(rights.check),
    load,
    change,
    save,
    editLines,
    showChecked,
  }
}
export type MoneyDraft = ReturnType<typeof useMoneyDraft>
