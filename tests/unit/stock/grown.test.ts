import { expect, test, vi } from 'vitest'
import { $u } from '@/api'
import { billSettings } from '@/bills/line/line'
import { usePlaces } from '@/bills/line/usePlaces'
import { sum } from '@/common/figures'
import { readBooks } from '@/stock/books'
import { countPick, findShelves } from '@/stock/line/count'
import { grow, grown } from '../../../standin/grown.ts'
import { connect } from '../connect'

test('among thousands of articles, one in hundreds of bins is counted against all that lies there', async () => {
  const { world, session } = connect()
  grow(world, 2000)
  const { itemcode, bins } = grown
  const lying = sum(
    world.stock.filter((row) => row.itemcode === itemcode),
    ({ stockqty }) => stockqty,
  )
  const places = usePlaces(() => session.comno)
  const line = (await countPick({}, lying).start({ itemcode }, places))!
  expect(line.shelves).toHaveLength(bins)
  expect(countPick({}, lying).refusal(line, billSettings())).toBe('请选择仓库')
  expect([line.stockqty, line.qty]).toEqual([lying, 0])

  const last = world.stock.find((row) => row.itemcode === itemcode && row.bin === `R-${bins}`)!
  const stored = (await findShelves(session.comno, { itemcode }))!.find(({ id }) => id === last.id)
  expect(stored?.bin).toBe(last.bin)
  const booked = await readBooks(session.comno, [line])
  expect(booked?.filter((row) => row.itemcode === itemcode)).toHaveLength(bins)
})

test('who has counted some bins waits for as many questions, and not for one about each article', async () => {
  const { world, session } = connect()
  grow(world, 6000)
  const lines = world.stock.filter(({ bin }) => /^G-[1-9]$/.test(bin))
  vi.mocked($u.run).mockClear()
  const booked = await readBooks(session.comno, lines)
  expect(booked?.map(({ id }) => id).sort()).toEqual(lines.map(({ id }) => id).sort())
  expect($u.run).toHaveBeenCalledTimes(10)
})
