import { computed, nextTick, reactive, ref, shallowRef } from 'vue'
import { $u, type CallName } from '@/api'
import type { Descriptor } from '@/api/form'
import type { Reply } from '@/api/request'
import { seesPhones, shownPhone } from '@/common/phones'
import { type Descriptors, write } from '@/components/form/descriptors'
import { collectFields, fillField } from '@/components/form/values'
import { useLeaveGuard } from '@/components/useLeaveGuard'
import { toast } from '@/runtime/feedback'
import { goBack, topPage, usePage } from '@/runtime/pages'
import { storage } from '@/runtime/storage'
import { useStore } from '@/store'
import { type RecordKind, recordChanged } from './records'

type RecordData = Record<string, any>

declare module '@/runtime/storage' {
  interface Stored {
    /** Saved on a form that a document opened, which takes it over. */
    record: RecordData
  }
}

/** A record of master data that is added or changed on a form which the backend describes. */
export interface RecordFormConfig {
  kind: RecordKind
  /** After "新增" or "修改". */
  title: string
  /** The field that names a record. */
  key: string
  operations: { load: CallName; save: CallName; update: CallName }
  permissions: { add: string; edit: string }
  tabs: { name: string; pageCode: string; keepsPicturesApart?: boolean }[]
  /** Adjusts the rows of a tab when they have come, after the record was written into them. */
  prepare?: (rows: Descriptor[], record: RecordData | undefined) => void | Promise<void>
  /** Completes the record that is saved. */
  collect?: (record: RecordData, rows: Descriptor[]) => RecordData
  /** What is missing, and the tab that shows it. */
  missing: (record: RecordData, isEdit: boolean) => string | [text: string, tab: number]
  /** Asks for the records among which one is looked for whose first save was not answered. */
  find: (record: RecordData) => Promise<Reply | undefined>
  /** Told to the page below. */
  flag?: string
  /** Answers the opener even when it is passed over. */
  alwaysAnswers?: boolean
}

export function useRecordForm(
  config: RecordFormConfig,
  own?: { snapshot: () => unknown; fill: (record: RecordData) => void },
) {
  const page = usePage()
  const { key } = config
  const code = page.text('code')
  /** Opened from a chooser: the saved record goes straight to the document. */
  const isForDocument = page.has('i')
  const record = shallowRef<RecordData>()
  const tabs = config.tabs.map((tab) => ({ ...tab, rows: reactive<Descriptor[]>([]) as Descriptors }))
  const allRows = () => tabs.flatMap(({ rows }) => rows)
  const active = ref(0)
  const state = ref<'loading' | 'ready' | 'failed'>('loading')
  /** Tabs with pictures on their way. */
  const uploading = new Set<number>()

  /** A number that the user may not see: it shows masked, and stays what it is. */
  const isHidden = ({ field }: Descriptor) => /phone/.test(field) && Boolean(record.value?.[field]) && !seesPhones()

  let saved = ''
  const snapshot = () => JSON.stringify([allRows(), own?.snapshot()])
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
    if (code) {
      const reply = await $u.run<RecordData>(config.operations.load, { [key]: code })
      if (!reply?.data) return false
      record.value = reply.data
      own?.fill(reply.data)
    }
    const shopCode = useStore().UserInfo.comno
    const replies = await Promise.all(
      tabs.map(({ pageCode }) => $u.run<Descriptor[]>('classifyInquire', { pageCode, shopCode })),
    )
    for (const [place, { rows, keepsPicturesApart }] of tabs.entries()) {
      const described = replies[place]?.data
      if (!described) return false
      if (record.value) for (const row of described) fillField(row, record.value, keepsPicturesApart)
      for (const row of described.filter(isHidden)) {
        row.onlyRead = 1
        write(row, { initialValue: shownPhone(record.value?.[row.field]) })
      }
      await config.prepare?.(described, record.value)
      rows.splice(0, rows.length, ...described)
    }
    return true
  }
  load()

  /** Was sent without an answer, and may have been saved all the same. */
  let unanswered: RecordData | undefined
  const isSaved = (found: RecordData) =>
    Object.entries(unanswered ?? {}).every(
      ([field, value]) => typeof value !== 'string' || !(field in found) || String(found[field] ?? '') === value.trim(),
    )
  async function save() {
    if (state.value !== 'ready') return
    if (uploading.size) return toast('图片上传中，请稍候')
    const collected = collectFields(allRows())
    for (const { field } of allRows().filter(isHidden)) collected[field] = record.value?.[field]
    const sent = config.collect?.(collected, allRows()) ?? collected
    const missing = config.missing(sent, Boolean(code))
    if (missing) {
      const [text, tab] = typeof missing === 'string' ? [missing, 0] : missing
      active.value = tab
      return toast(text)
    }
    let known = code
    if (unanswered) {
      const found = await config.find(unanswered)
      // Without an answer here, too, another save could make a second record.
      if (!found) return
      const records: RecordData[] = found.data?.records ?? found.data ?? []
      known = records.find(isSaved)?.[key]
    }
    const reply = known
      ? await $u.run(config.operations.update, { ...sent, [key]: known })
      : await $u.run(config.operations.save, sent, {
          onUnanswered: () => {
            unanswered = sent
          },
        })
    if (!reply) return
    toast(code ? '修改成功' : '新增成功')
    handBack(reply.data)
  }

  function handBack(data: RecordData) {
    isDone = true
    recordChanged(config.kind, data)
    if (config.flag) page.leave({ [config.flag]: true })
    if (!isForDocument || config.alwaysAnswers) page.answer('backData', {})
    // Who went back before the answer came is at other work by now.
    if (topPage.value !== page) return
    if (isForDocument) storage.set('record', data)
    goBack(isForDocument ? 2 : 1)
  }

  return {
    title: `${code ? '修改' : '新增'}${config.title}`,
    button: code ? '修改' : '新增',
    permission: code ? config.permissions.edit : config.permissions.add,
    code,
    record,
    tabs,
    active,
    state,
    load,
    save,
    show: (tab: number) => {
      active.value = tab
    },
    setUploading: (tab: number, busy: boolean) => {
      uploading[busy ? 'add' : 'delete'](tab)
    },
    isReady: computed(() => state.value === 'ready'),
    /** The first row of a field. */
    row: (field: string) => allRows().find((row) => row.field === field),
  }
}
export type RecordFormState = ReturnType<typeof useRecordForm>
