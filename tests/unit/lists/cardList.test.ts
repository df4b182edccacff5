import { flushPromises, mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Component } from 'vue'
import { $u } from '@/api'
import { choose } from '@/components/choose'
import { installComponents } from '@/components/install'
import CardList, { type CardListConfig } from '@/lists/CardList.vue'
import ModeList, { type Mode } from '@/lists/ModeList.vue'
import { stateOf } from '@/lists/states'
import { isIn } from '@/lists/steps'
import type { TradeLine, TradeSum } from '@/records/reports'
import type { InboundTask } from '@/records/warehouse'
import { Page, pageKey, setPageLoaders, stack, topPage } from '@/runtime/pages'

vi.mock('@/components/choose', () => ({ choose: vi.fn() }))

type Sent = Record<string, unknown>
const answers: Record<string, (sent: Sent) => object | undefined> = {}
const run = vi.spyOn($u, 'run')
const asked = (operation: string) =>
  run.mock.calls.filter(([name]) => name === operation).map(([, sent]) => sent as Sent)
beforeEach(() => {
  vi.useFakeTimers({ now: new Date('2024-03-10T12:00:00+08:00'), toFake: ['Date'] })
  run.mockReset()
  run.mockImplementation(async (name, sent = {}) => {
    const data = answers[name]?.(sent as Sent)
    return data && { code: 0, msg: '', data }
  })
})
afterEach(() => vi.useRealTimers())

async function open(component: Component, config: object, query = {}) {
  const page = new Page('pages/report/sell/index', query)
  stack.push(page)
  const list = mount(component, {
    props: { config },
    global: { provide: { [pageKey as symbol]: page }, plugins: [installComponents] },
    attachTo: document.body,
  })
  await flushPromises()
  const tap = async (text: string, place = 0) => {
    await list
      .findAll('button, [role=tab]')
      .filter((button) => button.text() === text)
      [place]?.trigger('click')
    await flushPromises()
  }
  return { list, tap, cards: () => list.findAll('article').map((card) => card.text()) }
}

// ---- tasks that are worked on ----

const states = [{ name: '待执行', value: 2 }, { name: '待上架', value: 3 }, { name: '全部' }] as const
const putAway: CardListConfig<InboundTask> = {
  title: '上架管理',
  placeholder: '往来单位\\单号',
  operation: 'entermPage1',
  searchKey: 'querykey',
  more: 'total',
  keyField: 'entermcode',
  tabs: states,
  tabKey: 'status',
  params: () => ({ gridCode: 'GW010106' }),
  head: ({ compnayname }) => compnayname,
  chip: ({ status }) => stateOf(status, states),
  facts: [
    { label: '仓库', field: 'location' },
    { label: '单号', field: 'entermcode' },
  ],
  steps: [{ name: '开始上架', fits: isIn('status', 2), operation: 'entermReceive' }],
}

test('a step refused, since somebody was faster, shows what the task is by now', async () => {
  let tasks: Pick<InboundTask, 'entermcode' | 'compnayname' | 'status' | 'location'>[] = [
    { entermcode: 'RK1', compnayname: '宏达汽配', status: 2 },
    { entermcode: 'RK2', compnayname: '江南车业', status: 2, location: '主仓' },
  ]
  answers.entermPage1 = ({ status }) => {
    const records = tasks.filter((task) => status === undefined || task.status === status)
    return { records, total: records.length }
  }
  answers.entermReceive = () => undefined
  const { tap, cards } = await open(CardList, putAway)
  expect(cards()).toEqual(['宏达汽配待执行仓库--单号RK1开始上架', '江南车业待执行仓库主仓单号RK2开始上架'])

  tasks = tasks.map((task) => ({ ...task, status: task.entermcode === 'RK1' ? 3 : 2 }))
  await tap('开始上架')
  expect(asked('entermReceive')).toMatchObject([{ entermcode: 'RK1' }])
  expect(cards()).toHaveLength(1)
  await tap('全部')
  expect(cards()[0]).toBe('宏达汽配待上架仓库--单号RK1')
})

test('a step from a card is taken on what the card says, and on nothing else', async () => {
  const task = { entermcode: 'RK1', compnayname: '宏达汽配', status: 2, location: '主仓' }
  answers.entermPage1 = () => ({ records: [task], total: 1 })
  const read = async () => ({ ...task, location: '二号仓' })
  const { tap } = await open(CardList, { ...putAway, life: { read, state: 'status' } })
  run.mockClear()
  await tap('开始上架')
  await vi.waitFor(() => expect(document.body.textContent).toContain('仓库：主仓 → 二号仓'))
  expect(asked('entermReceive')).toEqual([])
})

test('a tap anywhere on a card leads to its record, and does nothing to it', async () => {
  answers.entermPage1 = () => ({ records: [{ entermcode: 'RK1', compnayname: '宏达汽配', status: 2 }], total: 1 })
  const next = vi.fn()
  const looked = await open(CardList, { ...putAway, steps: [{ name: '查看订单', next }] })
  await looked.list.get('article').trigger('click')
  await flushPromises()
  expect(next.mock.calls.map(([row]) => row)).toMatchObject([{ entermcode: 'RK1' }])
  const worked = await open(CardList, putAway)
  await worked.list.get('article').trigger('click')
  expect(asked('entermReceive')).toEqual([])
})

// ---- sums, and what is behind them ----

const sold: Mode<TradeLine> = {
  title: '销售明细',
  operation: 'statementAppSaledetail',
  period: { asks: ({ startTime, endTime }) => ({ startAppTime: startTime, endAppTime: endTime }) },
  totals: 'statementAppDetailCollect',
  sums: [
    { label: '销售金额', field: 'salesAmount', kind: 'price' },
    { label: '单数', field: 'total', kind: 'qty' },
  ],
  head: ({ poutcode }) => poutcode,
  facts: [
    { label: '数量', field: 'qty', kind: 'qty' },
    { label: '销售价', field: 'price', kind: 'price' },
  ],
}
const byItem: Mode<TradeSum> = {
  title: '按商品汇总',
  operation: 'statementAppItemdetail',
  period: sold.period,
  head: ({ name }) => name,
  facts: [{ label: '销售金额', field: 'salesAmount', kind: 'price' }],
  behind: { list: sold, asks: ({ name }) => ({ itemnameApp: name }) },
}
const report = { title: '销售查询', modes: [sold, byItem] }
const thisMonth = { startAppTime: '2024-03-01', endAppTime: '2024-03-31' }

test('the title picks another list for the same days, and a sum leads to its rows', async () => {
  answers.statementAppSaledetail = () => ({ records: [{ poutcode: 'CK1', qty: '2.0000', price: '5' }], total: 1 })
  answers.statementAppDetailCollect = () => ({ salesAmount: '1234.5' })
  answers.statementAppItemdetail = () => ({ records: [{ name: '机油滤芯', salesAmount: 10 }], total: 1 })
  setPageLoaders({ 'pages/report/sell/index': async () => ({ default: {} }) })

  const { list, tap, cards } = await open(ModeList, report)
  expect(cards()).toEqual(['CK1数量2销售价5.00'])
  expect(list.get('.sums').text()).toBe('销售金额1234.50单数1')
  await tap('月')
  expect(asked('statementAppDetailCollect').at(-1)).toMatchObject(thisMonth)

  vi.mocked(choose).mockResolvedValue(byItem)
  await tap('销售查询-销售明细')
  expect(asked('statementAppItemdetail')).toEqual([expect.objectContaining(thisMonth)])

  await list.get('article').trigger('click')
  const below = await open(ModeList, report, topPage.value?.query)
  expect(below.list.get('h1').text()).toBe('机油滤芯')
  expect(asked('statementAppSaledetail').at(-1)).toMatchObject({ ...thisMonth, itemnameApp: '机油滤芯' })
  expect(below.list.get('[aria-selected=true]').text()).toBe('月')
})

test('sums that could not be had come back with the rows, or alone', async () => {
  const answer = { records: [{ poutcode: 'CK1', qty: '2', price: '5' }], total: 1 }
  answers.statementAppSaledetail = answers.statementAppDetailCollect = () => undefined
  const { list, tap, cards } = await open(CardList, sold)
  expect(list.text()).not.toContain('合计')
  answers.statementAppSaledetail = () => answer
  await tap('点击重试')
  expect(cards()).toHaveLength(1)
  answers.statementAppDetailCollect = () => ({ salesAmount: 10 })
  await tap('合计加载失败，点击重试')
  expect(list.get('.sums').text()).toBe('销售金额10.00单数1')

  answers.statementAppSaledetail = answers.statementAppDetailCollect = () => undefined
  await tap('月')
  answers.statementAppSaledetail = () => answer
  answers.statementAppDetailCollect = () => ({ salesAmount: 20 })
  await tap('点击重试')
  expect(list.get('.sums').text()).toBe('销售金额20.00单数1')
})

test('ticked cards are settled together', async () => {
  answers.entermPage1 = () => ({
    records: ['A', 'B', 'C', 'sent'].map((entermcode) => ({ entermcode, status: 2 })),
    total: 4,
  })
  answers.entermCancel = () => ({})
  const { list, tap } = await open(CardList, {
    ...putAway,
    steps: [],
    ticked: {
      fits: ({ entermcode }) => entermcode !== 'sent',
      says: (rows) => `${rows.length}单`,
      steps: [
        {
          name: '结算',
          operation: 'entermCancel',
          sends: ({ rows }) => ({ ids: rows.map(({ entermcode }) => entermcode) }),
        },
      ],
    },
  } satisfies CardListConfig<InboundTask>)
  await tap('结算')
  expect(asked('entermCancel')).toEqual([])
  await tap('全选')
  await list.findAll('[aria-label=选择]')[1]?.trigger('click')
  expect(list.get('.says').text()).toBe('2单')
  await new Promise((resolve) => setTimeout(resolve, 520))
  await tap('结算(2)')
  expect(asked('entermCancel')).toEqual([{ ids: ['A', 'C'] }])
  expect(list.get('.says').text()).toBe('0单')
})
