import { computed, ref, shallowRef } from 'vue'
import type { CallName } from '@/api'
import { askAct } from '@/components/askAct'
import { useLeaveGuard } from '@/components/useLeaveGuard'
import { usePagedList } from '@/lists/usePagedList'
import type { Goods } from '@/records/goods'
import type { RoutePath } from '@/routes'
import { dialog, toast } from '@/runtime/feedback'
import { goBack, openPage, usePage } from '@/runtime/pages'
import { addQuantity, billSettings, type Line, type LineKind, num } from './line'
import { useLineEdit } from './useLineEdit'
import { type Places, usePlaces } from './usePlaces'

/** What makes the list ask anew. */
export type Trigger = 'open' | 'search' | 'scan' | 'filter'

/** What the goods picker of one kind of bill does its own way. */
export interface GoodsPickerConfig {
  kind: LineKind
  operation: () => CallName
  /** What is asked besides the search text: the conditions of a filter, and more. */
  params: (trigger: Trigger, conditions: Record<string, unknown>) => object
  filterPage: RoutePath
  /** Makes a line of a row that was tapped; nothing when that fails. */
  open: (row: Line, places: Places) => Promise<Line | undefined>
  /** The figure on a card. */
  figure: (row: Line) => string
  /** Beside the number of the goods, while a line is edited. */
  stock: (line: Line) => string
  total: (lines: Line[]) => string
  totalCaption: string
  /** Which line was picked before for the same goods. */
  isSame: (picked: Line, line: Line) => boolean
  merge?: (picked: Line, line: Line) => Line
  /** Why two picks can't be one line. */
  mergeRefusal?: (picked: Line, line: Line) => string
  /** Lines without a quantity are refused, and goods that stand on the bill are asked about. */
  asksForBill?: boolean
  history: { operation: CallName; party: string; price: string; quantity: string }
  /** The item form may be opened to add goods; the new ones are then opened, or just listed. */
  adding?: 'opens' | 'lists'
}

const itemForm = 'pages/index/goodsAttribute/addGoods/addGoods'

/** Rows of goods, the line being edited, and the lines picked so far. */
export function useGoodsPicker(config: GoodsPickerConfig) {
  const page = usePage()
  const settings = billSettings()
  const places = usePlaces()
  const edit = useLineEdit(() => config.kind, settings, places)
  const list = usePagedList<Line>({ operation: config.operation })
  const search = ref(page.text('code'))
  const picked = shallowRef<Line[]>([])
  const opening = ref<unknown>()
  const merge = config.merge ?? addQuantity
  /** Opened with a scanned code: one line, and back to the bill. */
  const isScan = page.has('code')

  async function ask(trigger: Trigger, text?: string, conditions: Record<string, unknown> = {}) {
    const asked = config.params(trigger, conditions)
    const isSearch = text !== undefined
    await list.ask(isSearch ? { ...asked, type: 1, querykey: text } : asked)
    const [only, another] = list.rows.value
    if (isSearch && only && !another && list.answered.value) open(only)
  }

  async function open(row: Line) {
    // A late answer never takes the place of a line that is being filled in.
    if (opening.value || edit.line.value) return
    opening.value = row
    const line = await config.open(row, places).finally(() => {
      opening.value = undefined
    })
    if (line) edit.begin(line)
  }

  async function confirm() {
    const line = edit.take()
    if (!line) return
    const place = picked.value.findIndex((other) => config.isSame(other, line))
    const known = picked.value[place]
    if (known) {
      const refusal = config.mergeRefusal?.(known, line)
      if (refusal) return toast(refusal)
      edit.end()
      const merges = await askAct('有1条重复的商品，是否合并？（合并后只保留第一条的数据、数量累加）')
      if (merges) return change(place, merge(known, line))
    }
    edit.end()
    picked.value = [...picked.value, line]
    if (isScan) handBack()
  }

  function change(place: number, line: Line) {
    picked.value = picked.value.map((other, at) => (at === place ? line : other))
  }

  function setQuantity(place: number, quantity: unknown) {
    const line = { ...picked.value[place], unittotalqty: quantity }
    config.kind.changed(line, 'unittotalqty', settings)
    change(place, line)
  }

  /** Ids belong to the stock, not to the lines of the bill. */
  function handBack(more: object = {}) {
    const selectedList = picked.value.map((line) => ({ ...line, id: '' }))
    page.answer('backData', { selectedList, total: config.total(selectedList), ...more })
    goBack()
  }

  async function finish() {
    if (!config.asksForBill) return handBack()
    const empty = picked.value.findIndex((line) => !num(line.qty))
    if (empty >= 0) return toast(`第${empty + 1}数量不能为空或者等于0`)
    const onBill = page.record('itemcodeList') ?? []
    const repeated = picked.value.filter(({ itemcode }) => onBill.includes(itemcode)).length
    if (!repeated) return handBack({ typeItem: false })
    const answer = await dialog({
      message: `有${repeated}条重复的商品，是否合并？（合并后只保留第一条数据，数量累加）`,
      confirmText: '合并',
      cancelText: '不合并',
    })
    if (answer) handBack({ typeItem: answer === 'confirm' })
  }

  /** After the item form: the goods saved there, if the list has them now. */
  async function openSaved(itemcode: unknown) {
    const row = list.rows.value.find((one) => one.itemcode === itemcode)
    if (row && !list.failed.value) await open(row)
  }

  ask('open', isScan ? search.value : undefined)
  useLeaveGuard(() => picked.value.length > 0)

  return {
    list,
    edit,
    search,
    picked,
    opening,
    total: computed(() => config.total(picked.value)),
    open,
    confirm,
    finish,
    setQuantity,
    async remove(place: number) {
      if (await askAct('你确定要删除这个商品吗')) picked.value = picked.value.filter((_line, at) => at !== place)
    },
    async empty() {
      if (await askAct('你确定要清空商品吗')) picked.value = []
    },
    find: (text: string) => {
      search.value = text
      ask('search', text)
    },
    scanned: (code: string) => {
      search.value = code
      ask('scan', code)
    },
    filter() {
      openPage(config.filterPage, undefined, {
        backData({ selectedList }: { selectedList: Record<string, unknown> }) {
          search.value = ''
          ask('filter', undefined, selectedList)
        },
      })
    },
    add() {
      openPage(itemForm, undefined, {
        async backData({ res }: { res?: { data?: Line } }) {
          if (config.adding !== 'opens') return list.reload()
          search.value = ''
          await ask('open')
          openSaved(res?.data?.itemcode)
        },
      })
    },
    change(row: Line) {
      openPage(
        itemForm,
        { i: row as Goods },
        {
          async backData({ res }: { res?: { data?: Line } }) {
            await list.reload()
            openSaved(res?.data?.itemcode)
          },
        },
      )
    },
  }
}
export type GoodsPickerState = ReturnType<typeof useGoodsPicker>
