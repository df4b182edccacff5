import { flushPromises, mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { $u } from '@/api'
import { installComponents } from '@/components/install'
import DailyPage from '@/pages/daily/daily.vue'
import { partsOf, sharesOf, usualFirst } from '@/reports/daily'
import { Page, pageKey, stack } from '@/runtime/pages'

const entry = (statisticsName: string, statisticsAmount: number | string) => ({ statisticsName, statisticsAmount })

test('shares are parts of all receipts, with the usual ways to pay first', () => {
  const shares = usualFirst(sharesOf([entry('现金', 10), entry('转账', '10'), entry('支付宝', 5), entry('微信', 5)]))
  expect(shares.map(({ name, percent }) => `${name} ${percent}`)).toEqual([
    '支付宝 16.67',
    '微信 16.67',
    '现金 33.33',
    '转账 33.33',
  ])
  expect(sharesOf([entry('现金', 0)])[0]?.percent).toBe('0.00')
  expect(sharesOf()).toEqual([])
})

test('an entry that is missing takes no colour from those after it', () => {
  const [, after] = partsOf([entry('底盘', 1), undefined, entry('电器', 2)])
  expect(after).toEqual({ name: '电器', amount: 2, color: '#73A0FA' })
})

test('a daily report that is answered late leaves the one that was asked for since', async () => {
  const answers: ((incomeAmount: number) => void)[] = []
  vi.spyOn($u, 'run').mockImplementation(
    () =>
      new Promise((resolve) => answers.push((incomeAmount) => resolve({ code: 0, msg: '', data: { incomeAmount } }))),
  )
  const page = new Page('pages/daily/daily', {})
  stack.push(page)
  const daily = mount(DailyPage, {
    global: { provide: { [pageKey as symbol]: page }, plugins: [installComponents] },
  })
  for (const pull of page.hooks.pullDown) pull()
  answers[1]?.(222)
  await flushPromises()
  answers[0]?.(111)
  await flushPromises()
  expect(daily.text()).toContain('222')
  expect(daily.text()).not.toContain('111')
})
