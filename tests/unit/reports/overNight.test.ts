import { flushPromises, shallowMount } from '@vue/test-utils'
import { afterEach, expect, it, vi } from 'vitest'
import { $u } from '@/api'
import Daily from '@/pages/daily/daily.vue'
import { Page, pageKey, stack } from '@/runtime/pages'
import { connect } from '../connect.ts'

afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

it('a phone that was locked over night asks for the figures of the new day', async () => {
  connect()
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 4, 8, 23, 50) })
  const page = new Page('pages/daily/daily', {})
  stack.splice(0, stack.length, page)
  shallowMount(Daily, { global: { provide: { [pageKey as symbol]: page }, stubs: { 'k-navigation': true } } })
  const reports = () => vi.mocked($u.run).mock.calls.filter(([name]) => name === 'dailyReport').length
  const hidden = vi.spyOn(document, 'hidden', 'get')
  async function lockAndWake() {
    for (const isHidden of [true, false]) {
      hidden.mockReturnValue(isHidden)
      document.dispatchEvent(new Event('visibilitychange'))
      await flushPromises()
    }
  }
  await lockAndWake()
  expect(reports()).toBe(1)
  vi.setSystemTime(new Date(2026, 4, 9, 7, 30))
  await lockAndWake()
  expect(reports()).toBe(2)
})
