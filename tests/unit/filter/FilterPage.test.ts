import { flushPromises, mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { installComponents } from '@/components/install'
import FilterPage from '@/lists/FilterPage.vue'
import { Page, pageKey, stack } from '@/runtime/pages'

async function open(props = {}, query = {}) {
  const backData = vi.fn()
  const list = new Page('pages/wmsruku/wmsruku', {})
  const page = new Page('pages/wmsruku/screen', query, { backData })
  stack.push(new Page('pages/index/index', {}), list, page)
  const filter = mount(FilterPage, {
    props: { rows: () => [{ field: 'billcode', name: '单号', fieldValue: 'CK1' }], ...props },
    global: { provide: { [pageKey as symbol]: page }, plugins: [installComponents] },
  })
  await flushPromises()
  const tap = (text: string) => {
    const button = filter
      .findAll('button')
      .find((button) => (button.attributes('aria-label') ?? button.text()) === text)
    return button?.trigger('click')
  }
  return { backData, list, filter, tap }
}

test('answers the page that opened it, and closes only itself', async () => {
  const { backData, list, tap } = await open()
  await tap('筛选')
  await tap('关闭')
  expect(backData.mock.calls).toEqual([[{ selectedList: { billcode: 'CK1' }, filled: {} }]])
  expect(stack[stack.length - 1]).toBe(list)
})

test('opens with what was chosen, and starts anew when it is told to', async () => {
  const kind = { options: ['全部', '服务'].map((name, value) => ({ name, value })) }
  const rows = () => [
    { field: 'billcode', name: '单号', fieldValue: '' },
    { field: 'kind', name: '类型', fieldValue: kind, initialvalue: 0, stays: true },
  ]
  const first = await open({ rows })
  await first.filter.find('input').setValue('CK7')
  await first.tap('筛选')
  const [{ filled }] = first.backData.mock.calls[0] as [{ filled: object }]
  const second = await open({ rows }, { filled })
  expect(second.filter.find('input').element.value).toBe('CK7')
  await second.tap('服务')
  await second.tap('重置')
  await flushPromises()
  expect(second.filter.find('input').element.value).toBe('')
  expect(second.filter.get('[role=radio][aria-checked=true]').text()).toBe('服务')
})

test('refuses an end before its start', async () => {
  const days = { field: 'docdate', name: '单据日期', picker: 'days', fieldValue: '2026-02-02/2026-02-01' }
  const { backData, tap } = await open({ rows: () => [days] })
  await tap('筛选')
  expect(backData).not.toHaveBeenCalled()
})

test('lists that share a page have conditions of their own', async () => {
  const rows = vi.fn(() => ['itemname', 'salesmanname'].map((field) => ({ field, name: field, fieldValue: 'x' })))
  const { backData, tap } = await open({ rows }, { code: 'CP040102', without: ['itemname'] })
  await tap('筛选')
  expect(rows).toHaveBeenCalledWith('CP040102', false)
  expect(backData.mock.calls[0]).toMatchObject([{ selectedList: { salesmanname: 'x' } }])
  expect(backData.mock.calls[0]?.[0].selectedList).not.toHaveProperty('itemname')
})
