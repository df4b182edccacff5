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

test('a record of a former day is found in a list that is sorted by date', async () => {
  const docdate = '2026-03-01 09:30:00'
  const all = Array.from({ length: 40 }, (_, id) => ({ id, docdate: '2026-03-02 08:00:00' }))
  vi.spyOn($u, 'run').mockImplementation(async (_name, params) => {
    const { current, size, docdatestartTime: from = '' } = params as Record<string, never>
    const rows = all.filter((row) => !from || row.docdate.startsWith(from))
    return {
      code: 0,
      msg: '',
      data: { records: rows.slice((current - 1) * size, current * size), total: rows.length },
    } as never
  })
  const latest = latestIn<Pick<Bill, 'id'>>('outmPage', 'id')
  const seen = (await latest.seen())!
  // A colleague has made one since, too.
  all.unshift({ id: 40, docdate: '2026-03-02 10:00:00' })
  all.push({ id: 41, docdate: '2026-03-01 12:00:00' }, { id: 42, docdate })
  expect((await latest.since(seen, { docdate }))?.map(({ id }) => id)).toEqual([40, 42])
})
