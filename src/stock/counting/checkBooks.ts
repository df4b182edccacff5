import { attempt } from '@/api'
import { num } from '@/common/figures'
import { slideIn } from '@/components/slideIn'
import type { Bill } from '@/records/bills'
import type { Line } from '@/records/goods'
import type { StockRow } from '@/records/stock'
import { loading } from '@/runtime/feedback'
import { stockTake } from '../documents/stockTake'
import { bookedAt, findShelves, pageOfShelves, recount } from '../line/count'
import BooksMoved from './BooksMoved.vue'

/** A counted line of which the books say something else by now. */
export interface Moved {
  line: Line
  now: number
}

/** Does so many at once; nothing when one of them fails. */
async function inGroups<Task, Result>(tasks: Task[], run: (task: Task) => Promise<Result[] | undefined>, size = 6) {
  const results: Result[] = []
  for (let at = 0; at < tasks.length; at += size) {
    const group = await Promise.all(tasks.slice(at, at + size).map(run))
    for (const found of group) {
      if (!found) return undefined
      results.push(...found)
    }
  }
  return results
}
const codesOf = (lines: Line[]) => [...new Set(lines.map(({ itemcode }) => itemcode))]
const ofGoods = async (itemcode: string) =>
  (await findShelves({ itemcode }))?.filter((row) => row.itemcode === itemcode)

/** All of a long count is read in pages of the shop's stock, where that takes fewer calls. */
async function readBooks(lines: Line[]) {
  const codes = codesOf(lines)
  const first = codes.length > 1 ? await pageOfShelves(1) : undefined
  if (!first || first.pages >= codes.length) return inGroups(codes, ofGoods)
  const others = Array.from({ length: first.pages - 1 }, (_, place) => place + 2)
  const rest = await inGroups(others, async (page) => (await pageOfShelves(page))?.rows)
  return rest && [...first.rows, ...rest]
}
function findMoved(lines: Line[], rows: StockRow[]): Moved[] {
  const shelves = new Map<string, StockRow[]>()
  for (const row of rows) shelves.set(row.itemcode, [...(shelves.get(row.itemcode) ?? []), row])
  return lines
    .map((line) => ({ line, now: bookedAt(shelves.get(line.itemcode) ?? [], line) }))
    .filter(({ line, now }) => now !== num(line.stockqty))
}

async function lookForMoved(lines: Line[]) {
  const end = loading('正在核对账面')
  try {
    const rows = await readBooks(lines)
    const moved = rows && findMoved(lines, rows)
    if (!moved?.length) return moved
    // A row may slip from one page to the next while others are read.
    const read = await inGroups(codesOf(moved.map(({ line }) => line)), ofGoods)
    return (
      read &&
      findMoved(
        moved.map(({ line }) => line),
        read,
      )
    )
  } finally {
    end()
  }
}

/**
 * A count is booked as the difference to what the books said when it was made. Where they have moved since, somebody
 * says how many lie there now, and that is saved before the bill is checked. Gives the bill as it is stored then, and
 * nothing when it can't be checked yet.
 */
export async function checkBooks(bill: Bill): Promise<Partial<Bill> | undefined> {
  const lines = bill.stockcheckdList ?? []
  const moved = await lookForMoved(lines)
  if (!moved) return undefined
  if (!moved.length) return {}
  const counts = await slideIn<Line['actualqty'][]>(BooksMoved, { moved })
  if (!counts) return undefined
  const fresh = new Map(
    moved.map(({ line, now }, at) => [line, recount({ ...line, stockqty: now }, num(counts[at]))] as const),
  )
  const stockcheckdList = lines.map((line) => fresh.get(line) ?? line)
  const { reply } = await attempt('stockcheckmUpdate', await stockTake.toSave!(bill, stockcheckdList))
  return reply && { stockcheckdList }
}
