import { expect, test } from 'vitest'
import { connect } from './backend'

const codes = Array.from({ length: 1000 }, (_, place) => `HC00${place}`)
codes[300] = 'HC00'

/** A backend that finds what contains a code; `lost` pages don't arrive, and none has more than `most` rows. */
async function search(lost: number[] = [], most = 999) {
  const asked: number[] = []
  const { $u, said } = await connect(({ query }) => {
    const page = Number(query.current)
    asked.push(page)
    const at = lost.indexOf(page)
    if (at >= 0) {
      lost.splice(at, 1)
      return new Error('lift')
    }
    const size = Math.min(Number(query.size), most)
    const records = codes.slice((page - 1) * size, page * size).map((itemcode) => ({ itemcode }))
    return { code: 0, msg: '', data: { records, total: String(codes.length) } }
  })
  expect($u).toBeDefined()
  return { ...(await import('@/api/everyRow')), asked, said }
}
const isMeant = ({ itemcode }: { itemcode: string }) => itemcode === 'HC00'

test('a record is found among hundreds whose code contains its own, and no page is read for nothing', async () => {
  const { findRow, asked } = await search()
  expect(await findRow('pageStcokm', { itemcode: 'HC00' }, isMeant)).toEqual({ itemcode: 'HC00' })
  expect(Math.max(...asked)).toBeLessThan(8)
  expect(await findRow('pageStcokm', {}, ({ itemcode }: { itemcode: string }) => itemcode === 'no')).toBeUndefined()
})

test('a backend that gives fewer rows a page than it is asked for is read whole', async () => {
  const { everyRow } = await search([], 300)
  const rows = await everyRow<{ itemcode: string }>('pageStcokm', { size: 999 })
  expect(rows?.map(({ itemcode }) => itemcode)).toEqual(codes)
})

test.each<[string, number[], number | undefined, number]>([
  ['is asked for again', [5], 1000, 0],
  ['that stays away leaves nothing, and the user is told', [5, 5], undefined, 1],
])('a lost page %s', async (_name, lost, rows, words) => {
  const { everyRow, said } = await search(lost)
  expect((await everyRow('pageStcokm'))?.length).toBe(rows)
  expect(said).toHaveLength(words)
})

test.each<[string, number, boolean, number]>([
  ['comes page by page', 230, true, 3],
  ['ends with a full page', 198, true, 3],
  ['comes whole, whatever was asked', 99, false, 2],
  ['is short', 12, true, 1],
])('a list without a count that %s is read whole', async (_name, count, isPaged, requests) => {
  let asked = 0
  await connect(({ query }) => {
    asked++
    const from = isPaged ? (Number(query.current) - 1) * 99 : 0
    const names = Array.from({ length: count }, (_, place) => ({ location: `W${place}` }))
    const page = isPaged ? names.slice(from, from + 99) : names
    return { code: 0, msg: '', data: count % 2 ? page : { records: page } }
  })
  const { everyRow } = await import('@/api/everyRow')
  expect(await everyRow('locationList1')).toHaveLength(count)
  expect(asked).toBe(requests)
})
