import { computed, reactive, ref, watch } from 'vue'
import { $u } from '@/api'
import type { RoutePath } from '@/routes'
import { onPageShow, onPullDown, openPage, usePage } from '@/runtime/pages'
import { onRecordChanged, type RecordKind } from './records'
import { type PagedConfig, usePagedList } from './usePagedList'

export interface ListTab {
  name: string
  /** What is sent under `tabKey`. */
  value: string | number
}

export interface RecordListConfig<Row> extends PagedConfig<Row> {
  /** The parameter that carries the search text. */
  searchKey: string
  tabs?: readonly ListTab[]
  tabKey?: string
  firstTab?: number
  /** Titles carry the number of their records, counted with these parameters. */
  tabCounts?: (search: string) => object
  /**
   * Lists of bills: a search looks through every status, and a filter chooses the tab. Otherwise the tab stays.
   */
  tabFollows?: boolean
  /** The page that answers `backData` with the conditions chosen there. */
  filterPage?: RoutePath
  /** Added to every request. */
  params?: (query: Query) => object
  /** Records that other pages change, and the field that names one. */
  kind?: RecordKind
  /** Pulling down keeps the search text. */
  keepsSearch?: boolean
  keyField?: string
}

export interface Query {
  search: string
  tab: number
  filter: Record<string, unknown>
}

/**
 * The list behind a list page: a search text, a tab and the conditions of a filter make the question. A search drops
 * the conditions, a filter drops the text, a tab keeps both.
 */
export function useRecordList<Row extends object = any>(config: RecordListConfig<Row>) {
  const { tabs = [], tabKey = '', firstTab = 0 } = config
  const page = usePage()
  const query = reactive<Query>({ search: '', tab: firstTab, filter: {} })
  const list = usePagedList<Row>(config)
  const counts = ref<(number | undefined)[]>([])

  function question() {
    const { search, tab, filter } = query
    const asked: Record<string, unknown> = { ...filter }
    if (search) asked[config.searchKey] = search
    if (tabKey) asked[tabKey] = tabs[tab]?.value ?? ''
    return { ...asked, ...config.params?.(query) }
  }
  const ask = () => list.ask(question())

  async function count(tab: number) {
    if (!config.tabCounts || typeof config.operation === 'function') return
    const params = { ...config.tabCounts(query.search), [tabKey]: tabs[tab]?.value, current: 1, size: 1 }
    const reply = await $u.api(config.operation, params).catch(() => undefined)
    if (reply?.code === 0) counts.value = Object.assign([...counts.value], { [tab]: Number(reply.data?.total ?? 0) })
  }
  /** The numbers beside the other tabs answered an older question. */
  function countOthers() {
    if (!config.tabCounts) counts.value = counts.value.map((known, place) => (place === query.tab ? known : undefined))
    tabs.forEach((_tab, place) => place !== query.tab && count(place))
  }
  watch([list.total, list.answered], () => {
    if (list.answered.value) counts.value = Object.assign([...counts.value], { [query.tab]: list.total.value })
  })

  /** A bill that was changed elsewhere is renewed in its place; anything else asks for a reload at the next show. */
  let stale = false
  let isShort = false
  if (config.kind) {
    onRecordChanged(config.kind, (record) => {
      const key = config.keyField
      const place = key && record?.[key] ? list.rows.value.findIndex((row) => (row as any)[key] === record[key]) : -1
      if (place < 0 || !record) {
        stale = true
        return
      }
      const rows = [...list.rows.value]
      const wanted = tabs[query.tab]?.value ?? ''
      if (tabKey && wanted !== '' && String(record[tabKey]) !== String(wanted)) {
        rows.splice(place, 1)
        isShort = list.hasMore.value
        list.total.value--
        countOthers()
      } else rows[place] = { ...rows[place], ...record } as Row
      list.rows.value = rows
    })
  }
  onPageShow(() => {
    const wasShort = isShort
    isShort = false
    if (!stale) return wasShort ? list.fillUp() : undefined
    stale = false
    countOthers()
    return list.reload()
  })
  onPullDown(async () => {
    if (!config.keepsSearch) query.search = ''
    countOthers()
    await list.ask(question())
  })

  ask()
  countOthers()

  return {
    list,
    query,
    tabTitles: computed(() =>
      tabs.map(({ name }, place) => (counts.value[place] === undefined ? name : `${name}(${counts.value[place]})`)),
    ),
    search(text: string) {
      query.search = text
      query.filter = {}
      if (config.tabFollows) query.tab = 0
      countOthers()
      return ask()
    },
    choose(tab: number) {
      if (tab === query.tab) return
      query.tab = tab
      ask()
    },
    filter() {
      if (!config.filterPage) return
      openPage(config.filterPage, undefined, {
        backData({ selectedList }: { selectedList: Record<string, unknown> }) {
          query.search = ''
          query.filter = selectedList
          if (config.tabFollows) {
            const chosen = tabs.findIndex(
              ({ value }) => value !== '' && String(value) === String(selectedList[tabKey] ?? ''),
            )
            query.tab = Math.max(chosen, 0)
          }
          countOthers()
          ask()
        },
      })
    },
    /** After something was added or changed elsewhere: all of it again, without a search. */
    restart() {
      if (!config.keepsSearch) query.search = ''
      stale = false
      countOthers()
      return ask()
    },
    /** Starts again from the first page, on another tab if need be. */
    refresh(tab = query.tab) {
      query.tab = tab
      countOthers()
      return ask()
    },
    page,
  }
}

export type RecordList<Row extends object = any> = ReturnType<typeof useRecordList<Row>>
