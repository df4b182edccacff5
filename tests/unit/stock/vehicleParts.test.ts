import { flushPromises, mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { defineComponent } from 'vue'
import { $u } from '@/api'
import { $api } from '@/api/gateway'
import type { RecordList } from '@/lists/useRecordList'
import { Page, pageKey, setPageLoaders, stack, topPage } from '@/runtime/pages'
import StockList from '@/stock/StockList.vue'

vi.mock('@/api/gateway', () => ({ $api: vi.fn() }))

/** Parts of two brands for two cars. */
const stock = ['滤清器', '刹车片'].flatMap((name) =>
  ['V1', 'V2'].flatMap((car) => ['博安', '华顺'].map((attribute4) => ({ name, car, attribute4 }))),
)
const numberOf = (part: (typeof stock)[number]) => Object.values(part).join(' ')
let isDown = false
vi.mocked($api).mockImplementation((async ({ data: asked }: { data: Record<string, string> }) => {
  if (isDown) throw new Error('no answer')
  const found = stock.filter(({ name, car }) => car === asked.mcid && name.includes(asked.search_key!))
  return { data: { code: 1, data: found.map((part) => ({ pid: numberOf(part) })) } }
}) as never)
vi.spyOn($u, 'run').mockImplementation((async (_name: string, asked: Record<string, string>) => {
  const fits = (part: (typeof stock)[number]) =>
    (!asked.oeList || asked.oeList.split(',').includes(numberOf(part))) &&
    (!asked.attribute4 || part.attribute4 === asked.attribute4)
  return { code: 0, data: { records: stock.filter(fits) } }
}) as never)
const [filterPage, cars] = ['pages/inventory/screen/screen', 'pages/index/inquireEPC/cxchaxun/index/index2'] as const
setPageLoaders({ [filterPage]: async () => ({ default: {} }), [cars]: async () => ({ default: {} }) })

/** In place of the list's page and of the bar above it. */
const ListPage = defineComponent({
  props: ['records'],
  template: '<div><slot name="icons" /><slot name="conditions" /></div>',
})
const VehicleBar = defineComponent({ emits: ['choose', 'clear'], template: '<i />' })

test.each([
  ['search', 'V1', 2],
  ['search filter', 'V1', 2],
  ['search mode', 'V1', 4],
  ['search mode filter', 'V1', 2],
  ['search down filter up filter', 'V1', 2],
  ['search down mode up retry', 'V1', 4],
  ['filter search', 'V1', 2],
  ['search other', 'V2', 2],
  ['search clear', '', 8],
])('the list has the parts for what stands above it. After: %s', async (steps, car, count) => {
  isDown = false
  const page = new Page('pages/inventory/inventory', {})
  stack.splice(0, stack.length, page)
  const modes = ['pageStcokm', 'stockmPageSummary'].map((operation) => ({ name: operation, operation, conditions: '' }))
  const app = mount(StockList, {
    props: { config: { title: '', modes, filterPage, open() {} } as never },
    global: { provide: { [pageKey as symbol]: page }, stubs: { ListPage, VehicleBar } },
  })
  const list = () => app.findComponent(ListPage).props('records') as RecordList
  const bar = () => app.findComponent(VehicleBar).vm
  async function choose(mcid: string) {
    bar().$emit('choose')
    topPage.value?.answer('backData', { selectedList: { mcid } })
    stack.length = 1
  }
  const acts: Record<string, () => unknown> = {
    search: () => list().search('滤清器'),
    filter() {
      list().filter()
      topPage.value?.answer('backData', { selectedList: { attribute4: '博安' }, filled: {} })
      stack.length = 1
    },
    mode: () => app.find('button').trigger('click'),
    other: () => choose('V2'),
    clear: () => bar().$emit('clear'),
    retry: () => list().list.retry(),
    down: () => (isDown = true),
    up: () => (isDown = false),
  }
  await flushPromises()
  await choose('V1')
  for (const step of steps.split(' ')) {
    await flushPromises()
    await acts[step]!()
  }
  await flushPromises()
  const shown = list().list.rows.value
  expect([shown.length, shown.every((part) => !car || part.car === car)]).toEqual([count, true])
})
