import { computed, nextTick, reactive, ref, shallowRef } from 'vue'
import { $u, attempt, type CallName } from '@/api'
import type { Descriptor } from '@/api/form'
import type { Reply } from '@/api/request'
import { $sys } from '@/common/sys'
import type { Descriptors } from '@/components/form/descriptors'
import type { Field } from '@/components/form/rows'
import { collectFields, fillField } from '@/components/form/values'
import { useLeaveGuard } from '@/components/useLeaveGuard'
import { toast } from '@/runtime/feedback'
import { usePage } from '@/runtime/pages'
import { useStore } from '@/store'
import { type RecordKind, recordChanged } from './records'

/** A tab that the backend describes, perhaps with parts of the page's own below; or one of the page's own. */
type RecordTab = { name: string } & (
  | { pageCode: string; below?: string; keepsPicturesApart?: true; categoryLevels?: number }
  | { slot: string }
)

/** A record of master data that is added or changed on a form which the backend describes. */
interface RecordFormConfig<R extends object> {
  kind: RecordKind
  /** After "新增" or "修改". */
  title: string
  /** The field that names a record, and the one to change; without it a new record is made. */
  key: Field<R>
  code?: string
  operations: { load: CallName; save: CallName; update: CallName }
  /** What the backend calls the key when it is asked for the record, if that differs. */
  askedBy?: string
  permissions: { add: string; edit: string }
  tabs: readonly RecordTab[]
  /** What the page's own tabs need besides the record. False when it could not be had. */
  fetch?: () => Promise<boolean>
  /** Adjusts the rows of a tab when they have come, after the record was written into them. */
  prepare?: (rows: Descriptor[], record?: R) => unknown
  /** Completes what is saved. */
  collect?: (fields: Partial<R>, rows: Descriptor[], record?: R) => Partial<R>
  /** What is missing, and the page code or slot of the tab that shows it, if it isn't the first. */
  missing: (record: Partial<R>) => string | [text: string, tab: string]
  /** Asks for the records among which one is looked for whose first save was not answered. */
  find: (record: Partial<R>) => Promise<Partial<R>[] | undefined>
  /** What the page's own tabs take from the record, and what they hold. */
  take?: (record: R) => void
  held?: () => unknown
}

export function useRecordForm<R extends object>(config: RecordFormConfig<R>) {
  const page = usePage()
  const { key, code, operations, permissions } = config
  const permission = code ? permissions.edit : permissions.add
  /** Who may not save sees a record, not a form. */
  const isReadOnly = computed(() => !$sys(permission))
  const record = shallowRef<R>()
  const tabs = config.tabs.map((tab) => ({
    tab,
    id: 'slot' in tab ? tab.slot : tab.pageCode,
    rows: reactive<Descriptor[]>([]) as Descriptors,
  }))
  const allRows = () => tabs.flatMap(({ rows }) => rows)
  const active = ref(0)
  const state = ref<'loading' | 'ready' | 'failed'>('loading')
  /** Tabs with pictures on their way. */
  const uploading = new Set<string>()

  let saved = ''
  const snapshot = () => JSON.stringify([allRows(), config.held?.()])
  let isDone = false
  useLeaveGuard(() => !isDone && state.value === 'ready' && snapshot() !== saved)

  async function load() {
    state.value = 'loading'
    state.value = (await read()) ? 'ready' : 'failed'
    // The form completes its rows while it is drawn.
    await nextTick()
    await nextTick()
    saved = snapshot()
  }
  async function read() {
    const asked = code ? $u.run<R>(operations.load, { [config.askedBy ?? key]: code }) : undefined
    const [reply, isFetched] = await Promise.all([asked, config.fetch?.() ?? true])
    if (!isFetched || (code && !reply?.data)) return false
    if (reply) {
      record.value = reply.data
      config.take?.(reply.data)
    }
    return (await Promise.all(tabs.map(describe))).every(Boolean)
  }
  async function describe({ tab, rows }: (typeof tabs)[number]) {
    if ('slot' in tab) return true
    const { pageCode, keepsPicturesApart } = tab
    const reply = await $u.run<Descriptor[]>('classifyInquire', { pageCode, shopCode: useStore().UserInfo.comno })
    if (!reply?.data) return false
    if (record.value) for (const row of reply.data) fillField(row, record.value, keepsPicturesApart)
    await config.prepare?.(reply.data, record.value)
    rows.splice(0, rows.length, ...reply.data)
    return true
  }
  load()

  /** Was sent without an answer, and may have been saved all the same. */
  let unanswered: Partial<R> | undefined
  const isSaved = (found: Partial<R>) =>
    Object.entries(unanswered ?? {}).every(([field, value]) => {
      const stored = found[field as keyof R]
      // Its number was given to it by the backend.
      return field === key || typeof value !== 'string' || !(field in found) || String(stored ?? '') === value.trim()
    })
  async function save() {
    if (state.value !== 'ready') return
    if (uploading.size) return toast('图片还没有上传完，请稍候或重试')
    const collected = collectFields(allRows()) as Partial<R>
    const sent = config.collect?.(collected, allRows(), record.value) ?? collected
    const missing = config.missing(sent)
    if (missing) {
      const [text, id] = typeof missing === 'string' ? [missing] : missing
      active.value = Math.max(
        tabs.findIndex((tab) => tab.id === id),
        0,
      )
      return toast(text)
    }
    let known: unknown = code
    if (unanswered) {
      const found = await config.find(unanswered)
      // Without an answer here, too, another save could make a second record.
      if (!found) return
      known = found.find(isSaved)?.[key]
    }
    const { reply, isLost } = known
      ? await attempt<R>(operations.update, { ...sent, [key]: known })
      : await attempt<R>(operations.save, sent)
    if (isLost && !known) unanswered = sent
    if (!reply) return
    toast(code ? '修改成功' : '新增成功')
    handBack(reply)
  }

  /** Whoever needs the record for a document closes along with this page. */
  function handBack(res: Reply<R>) {
    isDone = true
    recordChanged(config.kind, res.data)
    page.answer('backData', { res })
    page.close()
  }

  return {
    title: computed(() => `${code ? (isReadOnly.value ? '' : '修改') : '新增'}${config.title}`),
    button: code ? '修改' : '新增',
    code,
    isReadOnly,
    record,
    tabs,
    active,
    state,
    load,
    save,
    show: (tab: number) => {
      active.value = tab
    },
    setUploading: (tab: string, busy: boolean) => {
      uploading[busy ? 'add' : 'delete'](tab)
    },
    /** The first row of a field. */
    row: (field: Field<R>) => allRows().find((row) => row.field === field),
  }
}
export type RecordFormState = Omit<ReturnType<typeof useRecordForm<any>>, 'row'>
