import { beforeEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import type { Filter } from '@/lists/rowsToFilter'
import { useEarnings } from '@/reports/useEarnings'

let narrow: (conditions: Filter) => unknown
vi.mock('@/lists/useFilter', () => ({
  useFilter(_path: string, take: typeof narrow) {
    narrow = take
    return { filled: { value: {} }, isActive: { value: false }, drop: vi.fn(), open: vi.fn() }
  },
}))
vi.mock('@/runtime/pages', async (original) => ({ ...(await original<object>()), onPullDown: vi.fn() }))

beforeEach(() => void vi.useFakeTimers({ now: new Date(2024, 0, 1, 9), toFake: ['Date'] }))

test('earnings are those of a day or a month, and a month that is filtered by is asked for as a whole', () => {
  const load = vi.fn()
  const earnings = effectScope().run(() => useEarnings({ userName: '林可' }, load)) as ReturnType<typeof useEarnings>
  const shows = (tab: number) => {
    earnings.setPeriod(tab)
    return earnings.daysText()
  }
  expect([0, 1, 2, 3].map(shows)).toEqual(['2024-01-01', '2023-12-31', '2024-01', '2023-12'])
  expect(load).toHaveBeenCalledTimes(4)

  earnings.setPeriod(0)
  expect(earnings.params()).toMatchObject({ year: 2024, month: 1, dayNum: 1, userName: '林可' })
  narrow({ comno: '002,', yearNumMonthNum: '2023-11' })
  expect(earnings.params()).toEqual({ year: 2023, month: 11, dayNum: '', comno: '002,' })
  expect(earnings.daysText()).toBe('2023-11')
})
