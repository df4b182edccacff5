import { flushPromises, mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { installComponents } from '@/components/install'
import FilterPage, { leaveBelow } from '@/lists/FilterPage.vue'
import { Page, pageKey, stack } from '@/runtime/pages'

async function open(props = {}) {
  const backData = vi.fn()
  const list = new Page('pages/wmsruku/wmsruku', {})
  const page = new Page('pages/wmsruku/screen', {}, { backData })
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
  await tap('筛选')
  await tap('关闭')
  expect(backData.mock.calls).toEqual([[{ selectedList: { billcode: 'CK1' } }]])
  expect(stack[stack.length - 1]).toBe(list)
})

test('can leave the conditions for the page below', async () => {
  const { backData, list, tap } = await open({ handBack: leaveBelow })
  await tap('筛选')
  expect(backData).not.toHaveBeenCalled()
  expect([list.take('onSnShow'), list.take('screeningItem')]).toEqual([true, { billcode: 'CK1' }])
})
