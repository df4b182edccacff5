import { flushPromises, mount } from '@vue/test-utils'
import { afterEach, expect, test, vi } from 'vitest'
import { installComponents } from '@/components/install'
import { useCounters } from '@/home/counters'
import { flatten } from '@/home/menu'
import OtherMoneyList from '@/money/OtherMoneyList.vue'
import { expenses } from '@/money/otherMoney'
import { Page, pageKey, stack } from '@/runtime/pages'
import { storage } from '@/runtime/storage'
import { permissionTree } from '../../../standin/seed/jobs.ts'
import { connect } from '../connect.ts'

test('what waits where somebody has no way to is counted, and leads nowhere', async () => {
  connect().signIn('storeman')
  storage.set('routerList', flatten(permissionTree('storeman')))
  const { counters, load } = useCounters()
  await load()
  const shown = counters.value.map(({ rule, count }) => [rule.label, count !== undefined, Boolean(rule.page)])
  expect(shown).toContainEqual(['盘点待审', true, true])
  expect(shown).toContainEqual(['盈亏待审', true, false])
})

afterEach(() => vi.useRealTimers())

test('expenses that wait since the month before are counted, and listed', async () => {
  const { ask, signIn } = connect()
  signIn('accountant')
  const waiting = ask('otherExpensesPage', { approval: 0, size: 1 }).total
  expect(waiting).toBeGreaterThan(0)
  vi.useFakeTimers({ now: Date.now() + 60 * 864e5, toFake: ['Date'] })
  const page = new Page('pages/capacity/otheRexpend/history/history', { type: '0' })
  stack.push(page)
  const list = mount(OtherMoneyList, {
    props: { definition: expenses },
    global: { provide: { [pageKey as symbol]: page }, plugins: [installComponents] },
  })
  await flushPromises()
  expect(list.findAll('article')).toHaveLength(waiting)
})
