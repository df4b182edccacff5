import { flushPromises, mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import { $u } from '@/api'
import { Page, pageKey } from '@/runtime/pages'
import { useTaskLines } from '@/warehouse/useTaskLines'

test('what was packed on a line that a colleague has taken out isn’t called saved', async () => {
  const line = { id: 1, itemname: '节温器', qty: 2, packageqty: 0 }
  const other = { id: 2, itemname: '前大灯总成', qty: 1, packageqty: 0 }
  let stored = [line, other]
  vi.spyOn($u, 'run').mockImplementation(async () => ({ code: 0, msg: '', data: stored }))
  const refused = vi.fn(async () => {})
  const config = {
    verb: '装箱',
    life: { key: 'packagemcode' },
    lines: { operation: 'packagedGetDetailsList', asks: () => ({}) },
    tally: { done: 'packageqty', missing: 'missingqty', of: 'qty' },
    counted: 'totalqty',
    save: 'packagemUpdate',
    sends: () => ({}),
  }
  let work = {} as ReturnType<typeof useTaskLines>
  const host = defineComponent(() => {
    work = useTaskLines(config as never, () => ({ packagemcode: 'ZX1' }), vi.fn(), refused)
    return () => h('div')
  })
  mount(host, { global: { provide: { [pageKey as symbol]: new Page('pages/wmszhuangxiang/add', {}) } } })
  await flushPromises()
  await work.refresh()

  work.put({ ...line, packageqty: 1 })
  stored = [other]
  expect(await work.save()).toBe(false)
  expect(refused).toHaveBeenCalledOnce()
  expect(work.lines.value).toEqual([other])
  expect(await work.save()).toBe(true)
})
