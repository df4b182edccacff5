import { computed, reactive, ref, watch } from 'vue'
import { $u, type CallName, type Paged } from '@/api'
import type { Period } from '@/common/dates'
import { isGiven } from '@/common/text'
import { plainWords } from '@/common/typed'
import { type DateKeys, dateKeys } from '@/components/filter/rows'
import type { Field } from '@/components/form/rows'
import type { RoutePath } from '@/routes'
import { onPageShow, onPullDown, useChosen } from '@/runtime/pages'
import { onRecordChanged, type RecordKind } from './records'
import type { Filled, Filter, FilterUse } from './rowsToFilter'
import { useFilter } from './useFilter'
import { type PagedConfig, usePagedList } from './usePagedList'
import { type ListPeriod, type PeriodConfig, type PeriodState, usePeriod } from './usePeriod'

interface ListTab {
  name: string
  /** What is sent under `tabKey`; nothing for all. */
  value?: string | number
}

/** The days that a list covers, chosen in the bar above it. */
export interface ListDays extends Omit<PeriodConfig, 'load'> {
  /** `docdate` for `docdatestartTime` and `docdateendTime`. When a filter chooses them, too, the bar shows these. */
  dates?: string
  /** What is asked, where it isn't two dates. */
  asks?: (period: ListPeriod) => object
  /** The days that a filter names in another way; the bar shows these, too. */
  follows?: (conditions: Filter) => Period | undefined
}

/** What a question is made of, and pulling down, which asks it again. A segment is tapped, other days are picked. */
type Cause = 'search' | 'filter' | 'tab' | 'segment' | 'days' | 'pull'
/** What begins anew with each of them; everything else stays. */
type Drops = Record<Cause, readonly ('search' | 'filter' | 'tab' | 'days' | 'range')[]>
const usual: Drops = {
  search: ['filter'],
  filter: ['search'],
  tab: [],
  segment: ['filter'],
  days: ['filter'],
  pull: ['search', 'filter'],
}

export interface RecordListConfig<Row> extends PagedConfig<Row> {
  /** The parameter that carries the search text; lists without one have no search. */
  searchKey?: string
  tabs?: readonly ListTab[]
  tabKey?: string
  /** What is asked at first; `filled` is what was entered on the filter's page. */
  opensWith?: Partial<Query> & { filled?: Filled }
  /** Nothing is asked before the user has chosen something. */
  waits?: boolean
  /** Of several lists on a page, pulling down means the one that shows. */
  isShown?: () => boolean
  /** Titles carry the number of their records, counted with these parameters. */
  tabCounts?: (search: string) => object
  /** Where this list differs from the `usual` ones. */
  drops?: Partial<Drops>
  /** The page that answers `backData` with the conditions chosen there. */
  filterPage?: RoutePath
  /** Where several lists share it: what tells this one's conditions, and those that it does without. */
  filterQuery?: Omit<FilterUse['query'], 'filled'>
  /** Added to every request. */
  params?: (query: Query) => object
  period?: ListDays
  /** Sums over all rows: asked for with the list's own question, or told beside its first page. */
  totals?: CallName | 'extra'
  /** Records that other pages change, and the field that names one. */
  kind?: RecordKind
  keyField?: Field<Row>
  /** Other records whose steps make these, or move them on. */
  changesWith?: readonly RecordKind[]
}

export interface Query {
  search: string
  /** The place of the tab; -1 while a filter looks for a state that no tab stands for. */
  tab: number
  filter: Filter
}

/** What was looked for. It is looked for again after the app was loaded anew. */
interface Seen extends Query {
  filled: Filled
  period?: PeriodState
}

const daysIn = ([start, end]: DateKeys, { startTime, endTime }: ListPeriod) => ({
  ...(startTime && { [start]: startTime }),
  ...(endTime && { [end]: endTime }),
})

/**
 * The list behind a list page: a search text, a tab, the conditions of a filter and the days of a period make the
 * question. What one of them leaves of the others is said by `usual`.
 */
export function useRecordList<Row extends object = any>(config: RecordListConfig<Row>) {
  const { tabs = [], tabKey = '', searchKey = '', keyField } = config
  const rowKey = config.rowKey ?? (keyField && ((row: Row) => row[keyField]))
  const { filter: conditions = {}, filled } = config.opensWith ?? {}
  const seen = useChosen<Seen | undefined>(String(config.operation), undefined)
  const before = seen.value
  const { search = '', tab = 0, filter: narrowed = conditions } = before ?? config.opensWith ?? {}
  const query = reactive<Query>({ search, tab, filter: narrowed })
  const rows = usePagedList<Row>({ ...config, rowKey })
  const list = {
    ...rows,
    /** What was lost together comes back together. */
    async retry() {
      await Promise.all([rows.retry(), totals.value === null && sumUp()])
    },
  }
  /** What stands in the search field belongs to the next question, whether it was looked for or not. */
  let typed = search
  /** Counts the questions: the field shows what was asked. */
  const asked = ref(0)

  /** Something in the question changes, and asks it again. */
  function change(cause?: Cause) {
    const dropped = cause ? { ...usual, ...config.drops }[cause] : []
    const { search } = query
    query.search = dropped.includes('search') ? '' : plainWords(typed)
    if (dropped.includes('filter')) dropFilter()
    // The conditions that the filter's page showed at first hold again.
    if (cause === 'pull' && filled) {
      query.filter = { ...conditions }
      filter.filled.value = { ...filled }
    }
    // A state that is looked for has its tab.
    if (dropped.includes('tab') && !isGiven(query.filter[tabKey])) query.tab = 0
    if (dropped.includes('days')) period?.startAnew()
    // From one day to another; a running day, week or month stays.
    if (dropped.includes('range') && period?.calendarName === '自') period.follow()
    if (cause !== 'tab' || search !== query.search) countOthers()
    return ask()
  }

  function question() {
    const { search, tab, filter } = query
    return {
      ...filter,
      ...(tabKey && tab >= 0 && { [tabKey]: tabs[tab]?.value }),
      ...(search && searchKey && { [searchKey]: search }),
      ...(period && dates && daysIn(dates, period)),
      ...(period && config.period?.asks?.(period)),
      ...config.params?.(query),
    }
  }
  async function ask() {
    stale = false
    typed = query.search
    asked.value++
    totals.value = undefined
    period?.keepUp()
    seen.value = { ...query, filled: filter.filled.value, period }
    await Promise.all([list.ask(question()), sumUp()])
  }
  /** The same question again, since something has changed: the rows stay until the answer is here. */
  async function renew() {
    stale = false
    countOthers()
    await Promise.all([list.reload(), sumUp()])
  }

  // ---- the period, and what all rows come to ----

  const days = before?.period && { opensOn: before.period }
  const period = config.period && usePeriod({ ...config.period, ...days, load: change })

  /** Null when they couldn't be had. */
  const totals = ref<Record<string, unknown> | null>()
  async function sumUp() {
    if (!config.totals || config.totals === 'extra') return
    const sent = list.question()
    totals.value ??= undefined
    const reply = await $u.run<Record<string, unknown> | null>(config.totals, sent, { isSubject: true })
    if (sent === list.question()) totals.value = reply ? (reply.data ?? {}) : null
  }

  // ---- how many records each tab has: all of them say so, or none ----

  const counts = ref<(number | undefined)[]>([])
  let counting = 0
  async function count(tab: number, run: number) {
    if (!config.tabCounts || typeof config.operation === 'function') return
    const params = { ...config.tabCounts(query.search), [tabKey]: tabs[tab]?.value, current: 1, size: 1 }
    const reply = await $u.api<Paged<Row>>(config.operation, params).catch(() => undefined)
    if (reply?.code === 0 && run === counting)
      counts.value = Object.assign([...counts.value], { [tab]: Number(reply.data?.total ?? 0) })
  }
  /** The numbers beside the other tabs answered an older question. */
  function countOthers() {
    const run = ++counting
    tabs.forEach((_tab, place) => place !== query.tab && count(place, run))
  }
  watch([list.total, list.answered], () => {
    if (config.tabCounts && list.answered.value)
      counts.value = Object.assign([...counts.value], { [query.tab]: list.total.value })
  })

  // ---- changes elsewhere ----

  /** Known records are renewed in their place; anything else asks for a reload at the next show. */
  let stale = false
  onRecordChanged(config.kind, (record) => {
    const key = keyField && record?.[keyField]
    const place = isGiven(key) ? list.rows.value.findIndex((row) => row[keyField!] === key) : -1
    if (place < 0 || !record) {
      stale = true
      return
    }
    // What all rows come to may be another sum now.
    stale ||= Boolean(config.totals)
    const rows = [...list.rows.value]
    // A tab may stand for several states.
    const wanted = tabs[query.tab]?.value
    if (tabKey in record && isGiven(wanted) && !String(wanted).split(',').includes(String(record[tabKey]))) {
      // Whoever was looking for this one is done with it.
      if (query.search === String(key)) {
        typed = ''
        return void change('search')
      }
      rows.splice(place, 1)
      // The next page's rows have moved up.
      stale ||= list.hasMore.value
      list.total.value--
      countOthers()
    } else rows[place] = { ...rows[place], ...record } as Row
    list.rows.value = rows
  })
  for (const kind of config.changesWith ?? [])
    onRecordChanged(kind, () => {
      stale = true
    })
  onPageShow(() => stale && asked.value && renew())
  onPullDown(() => (config.isShown?.() ?? true) && change('pull'))

  // ---- the filter: a state that is chosen there opens its tab, dates move into the bar ----

  const dates = config.period?.dates && dateKeys(config.period.dates)
  const filter = useFilter(
    config.filterPage,
    (conditions) => {
      const { [tabKey]: state } = conditions
      const hadState = isGiven(query.filter[tabKey])
      query.filter = conditions
      if (isGiven(state)) {
        if (query.tab >= 0) last = query.tab
        query.tab = tabs.findIndex(({ value }) => String(value) === String(state))
      }
      // The tab that an earlier filter had opened.
      else if (hadState) query.tab = 0
      if (period && dates && dates[0] in filter.filled.value) {
        const [start, end] = dates.map((key) => String(conditions[key] ?? ''))
        period.follow(start, end)
        delete filter.filled.value[dates[0]]
      }
      const days = config.period?.follows?.(conditions)
      if (days) period?.follow(days.start_day, days.end_day)
      return change('filter')
    },
    { ...config.filterQuery, filled },
  )
  if (before) filter.filled.value = before.filled
  /** The tab of before a filter has looked for a state that none stands for. */
  let last = 0
  function dropFilter() {
    if (query.tab < 0) query.tab = last
    query.filter = {}
    filter.drop()
  }

  if (!config.waits || before) {
    ask()
    countOthers()
  }

  return {
    list,
    query,
    asked,
    period,
    totals: computed(() => (config.totals === 'extra' ? list.extra.value : totals.value)),
    filled: filter.filled,
    isFiltered: filter.isActive,
    tabTitles: computed(() =>
      tabs.map(({ name }, place) => (counts.value[place] === undefined ? name : `${name}(${counts.value[place]})`)),
    ),
    type(text: string) {
      typed = text
    },
    search(text: string) {
      typed = text
      return change('search')
    },
    choose(tab: number) {
      if (tab === query.tab) return asked.value ? renew() : ask()
      query.tab = tab
      delete query.filter[tabKey]
      delete filter.filled.value[tabKey]
      return change('tab')
    },
    filter() {
      const { startTime = '', endTime = '' } = period ?? {}
      const days = startTime || endTime ? `${startTime}/${endTime}` : ''
      filter.open(dates ? { [dates[0]]: { fieldValue: days } } : {})
    },
    /** Conditions that the page itself offers take the place of those of the filter. */
    narrow(conditions: Filter) {
      dropFilter()
      query.filter = conditions
      return change('filter')
    },
    renew,
    sumUp,
    /** What pulling down does; also after something was added elsewhere. */
    restart: () => change('pull'),
    /** Starts again from the first page, on another tab if need be. */
    refresh(tab = query.tab) {
      query.tab = tab
      return change()
    },
  }
}

export type RecordList<Row extends object = any> = ReturnType<typeof useRecordList<Row>>
