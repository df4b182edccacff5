import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import calendarMonth from '@/components/calendarMonth.vue'
import { installComponents } from '@/components/install'

beforeEach(() => vi.useFakeTimers({ now: new Date(2024, 2, 10), toFake: ['Date'] }))
afterEach(() => vi.useRealTimers())

test('a range of months starts anew at an earlier month, and after it is complete', async () => {
  const sheet = mount(calendarMonth, { props: { isRange: true }, global: { plugins: [installComponents] } })
  const tap = (text: string) =>
    sheet
      .findAll('button')
      .find((button) => button.text() === text)!
      .trigger('click')
  await tap('3月')
  await sheet.find('[aria-label="上一年"]').trigger('click')
  await tap('11月')
  expect(sheet.text()).toContain('2023年11月')
  await sheet.find('[aria-label="下一年"]').trigger('click')
  await tap('2月')
  expect(sheet.findAll('.inside').map((cell) => cell.text())).toEqual(['1月'])
  await tap('确定')
  expect(sheet.emitted('change')).toEqual([[{ startYear: 2023, startMonth: 11, endYear: 2024, endMonth: 2 }]])
  await tap('5月')
  expect(sheet.text()).not.toContain('至')
})

test('on a page that stayed open since last year the months are those of the new one', async () => {
  const sheet = mount(calendarMonth, { props: { value: false }, global: { plugins: [installComponents] } })
  vi.setSystemTime(new Date(2025, 0, 2))
  await sheet.setProps({ value: true })
  expect(sheet.text()).toContain('2025')
  expect(sheet.find('.now').text()).toBe('1月')
})
