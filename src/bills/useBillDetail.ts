import { computed, onScopeDispose, ref } from 'vue'
import { $u, type CallName } from '@/api'
import { useAction } from '@/components/useAction'
import { type RecordKind, useShownRecord } from '@/lists/records'
import type { RoutePath } from '@/routes'
import { toast } from '@/runtime/feedback'
import { openPage, usePage } from '@/runtime/pages'
import type { Bill } from './useBillEditor'

/** How bills of one kind move on from being checked, and back. */
export interface DetailRules {
  kind: RecordKind
  number: 'poutcode' | 'pincode'
  lines: 'outdList' | 'indList'
  operations: { load: CallName; settle: CallName; unsettle: CallName; uncheck: CallName }
  editorPage: RoutePath
  /** The bill as it is sent to be settled. */
  toSettle: (bill: Bill) => Bill | Promise<Bill>
  /** Asks others whether the bill may become a draft again. */
  mayUncheck?: (bill: Bill) => Promise<boolean>
}

export function useBillDetail(rules: DetailRules) {
  const page = usePage()
  const bill = ref<Bill>()
  const state = ref<'ready' | 'loading' | 'failed'>('loading')
  const uploading = ref(false)
  const key: Bill = page.record('i') ?? page.record('e') ?? {}

  const take = (stored: Bill) => {
    bill.value = { ...stored, imagesList: stored.imagesList ?? [] }
    state.value = 'ready'
  }

  async function readStored() {
    const { functioncode, [rules.number]: number } = bill.value ?? key
    return (await $u.run<Bill>(rules.operations.load, { [rules.number]: number, functioncode }))?.data
  }
  async function load() {
    if (!bill.value) state.value = 'loading'
    const stored = await readStored()
    if (stored) take(stored)
    else if (!bill.value) state.value = 'failed'
  }
  if (page.has('i')) take(key)
  else load()

  const { changed, outdate } = useShownRecord(rules.kind, rules.number, () => key[rules.number], load)
  let isClosed = false
  onScopeDispose(() => {
    isClosed = true
  })

  /** One step of the bill's life: a refusal changes nothing here, a lost answer may hide that the step was taken. */
  async function move(operation: CallName, sent: Bill) {
    let isLost = false
    const onUnanswered = () => {
      isLost = true
    }
    const reply = await $u.run<Bill>(operation, sent, { onUnanswered })
    let moved = reply?.data
    if (isLost) {
      const stored = await readStored()
      if (stored && Number(stored.approval) !== Number(bill.value?.approval)) moved = stored
    }
    if (!moved) return undefined
    changed({ ...sent, ...moved })
    return moved
  }
  const identity = () => ({ [rules.number]: bill.value?.[rules.number], id: bill.value?.id })

  const [settle, settling] = useAction(async () => {
    if (!bill.value) return
    if (uploading.value) return toast('图片上传中，请稍候')
    const settled = await move(rules.operations.settle, await rules.toSettle({ ...bill.value }))
    if (settled) take(settled)
  })
  const [unsettle, unsettling] = useAction(async () => {
    const checked = await move(rules.operations.unsettle, identity())
    if (checked) take({ ...bill.value, ...checked })
  })
  const [uncheck, unchecking] = useAction(async () => {
    if (!bill.value || (rules.mayUncheck && !(await rules.mayUncheck(bill.value)))) return
    const draft = await move(rules.operations.uncheck, identity())
    if (!draft || isClosed) return
    outdate()
    openPage(rules.editorPage, { e: { ...identity(), functioncode: bill.value.functioncode, ...draft } })
  })

  return {
    bill,
    state,
    uploading,
    load,
    settle,
    unsettle,
    uncheck,
    busy: computed(() => settling.value || unsettling.value || unchecking.value),
    isChecked: computed(() => Number(bill.value?.approval) === 1),
    isSettled: computed(() => Number(bill.value?.approval) === 2),
  }
}
