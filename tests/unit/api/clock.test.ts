import { beforeEach, expect, test, vi } from 'vitest'

const dialog = vi.fn()
vi.mock('@/runtime/feedback', () => ({ dialog }))
beforeEach(() => {
  vi.resetModules()
  dialog.mockClear()
})

const minute = 60_000
test.each<[string, number, number, number]>([
  ['two years behind', -2 * 365 * 24 * 60 * minute, 0, 1],
  ['an hour ahead', 60 * minute, 0, 1],
  ['some minutes ahead', 4 * minute, 0, 0],
  ['right, with a reply that waited while it slept', 60 * minute, 59 * minute, 0],
])('a phone whose clock is %s', async (_name, ahead, waited, told) => {
  const { checkClock } = await import('@/api/clock')
  const reply = new Date(Date.now() - ahead).toUTCString()
  for (const date of [undefined, 'soon', reply, reply]) checkClock(date, Date.now() - waited)
  expect(dialog).toHaveBeenCalledTimes(told)
})
