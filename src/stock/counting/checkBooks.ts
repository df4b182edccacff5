import { attempt } from '@/api'
import type { BillDocument } from '@/bills/documents/document'
import { num } from '@/common/figures'
import { slideIn } from '@/components/slideIn'
import type { Bill } from '@/records/bills'
import type { Line } from '@/records/goods'
import type { StockRow } from '@/records/stock'
import { loading } from '@/runtime/feedback'
import { codesOf, inGroups, ofGoods, readBooks } from '../books'
import { bookedAt, recount } from '../line/count'
import BooksMoved from './BooksMoved.vue'

/** A counted line of which the books say something else by now. */
export interface Moved {
  line: Line
  now: number
}

function findMoved(lines: Line[], rows: StockRow[]): Moved[] {
  const shelves = new Map<string, StockRow[]>()
  for (const row of rows) shelves.set(row.itemcode, [...(shelves.get(row.itemcode) ?? []), row])
  return lines
    .map((line) => ({ line, now: bookedAt(shelves.get(line.itemcode) ?? [], line) }))
    .filter(({ line, now }) => now !== num(line.stockqty))
}

async function lookForMoved(shop: string | undefined, lines: Line[], stock?: object) {
  const end = loading('正在核对账面')
  try {
    const rows = await readBooks(shop, lines, stock)
    const moved = rows && findMoved(lines, rows)
    if (!moved?.length) return moved
    // A row may slip from one page to the next while others are read.
    const read = await inGroups(codesOf(moved.map(({ line }) => line)), ofGoods(shop, stock))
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
export const checkBooks =
  ({ operations, toSave, missing }: BillDocument, stock?: object) =>
  async (bill: Bill): Promise<Partial<Bill> | undefined> => {
    const lines = bill.stockcheckdList ?? []
    const moved = await lookForMoved(bill.comno, lines, stock)
    if (!moved) return undefined
    if (!moved.length) return {}
    const recounted = (counts: Line['actualqty'][]) => {
      const fresh = new Map(
        moved.map(({ line, now }, at) => [line, recount({ ...line, stockqty: now }, counts[at])] as const),
      )
      return lines.map((line) => fresh.get(line) ?? line)
    }
    const refusal = (counts: Line['actualqty'][]) => missing?.(bill, recounted(counts)) ?? ''
    const counts = await slideIn<Line['actualqty'][]>(BooksMoved, { moved, refusal })
    if (!counts) return undefined
    const stockcheckdList = recounted(counts)
    const { reply } = await attempt(operations.update!, await toSave!(bill, stockcheckdList))
    return reply && { stockcheckdList }
  }
