import { expect, test, vi } from 'vitest'
import { $u } from '@/api'
import { latestIn } from '@/lists/latest'
import type { Bill } from '@/records/bills'

test.each([
  ['the latest', (rows: { id: number }[]) => [...rows].reverse()],
  ['the oldest', (rows: { id: number }[]) => rows],
])('what has come into a list that begins with %s is told, and nothing else', async (_what, ordered) => {
  const all = Array.from({ length: 70 }, (_, id) => ({ id }))
  vi.spyOn($u, 'run').mockImplementation(async (_name, params) => {
    const { current, size } = params as { current: number; size: number }
    const records = ordered(all).slice((current - 1) * size, current * size)
    return { code: 0, msg: '', data: { records, total: all.length } } as never
  })
  const latest = latestIn<Pick<Bill, 'id'>>('outmPage', 'id')
  const seen = (await latest.seen())!
  expect(await latest.since(seen)).toEqual([])
  for (let id = 70; id < 95; id++) all.push({ id })
  const ids = (await latest.since(seen))?.map(({ id }) => id).sort((a, b) => Number(a) - Number(b))
  expect(ids).toEqual(Array.from({ length: 25 }, (_, place) => 70 + place))
})
