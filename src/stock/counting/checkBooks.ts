import { attempt } from '@/api'
import type { BillDocument } from '@/bills/documents/document'
import { num } from '@/common/figures'
import { askRows } from '@/components/choose'
import type { FormRow } from '@/components/form/rows'
import { pointOut } from '@/components/pointOut'
import type { Bill } from '@/records/bills'
import type { Line } from '@/records/goods'
import type { StockRow } from '@/records/stock'
import { loading } from '@/runtime/feedback'
import { codesOf, inGroups, ofGoods, readBooks } from '../books'
import { bookedAt, recount } from '../line/count'

/** A counted line of which the books say something else by now. */
interface Moved {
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

/** By place and books: when those move once more, it is counted once more. */
const keyOf = ({ line, now }: Moved) => [line.itemcode, line.location, line.bin, now].join(' ')
type Counts = Record<string, Line['actualqty']>
function rowOf(moved: Moved): FormRow<Counts> {
  const { line, now } = moved
  const about = [line.attribute2, line.location, line.bin].filter(Boolean).join(' ')
  const books = `账面 ${num(line.stockqty)} → ${now}　盘得 ${num(line.actualqty)}`
  return {
    label: [line.itemname, about, books].join('\n'),
    field: keyOf(moved),
    kind: 'count',
    needed: `请输入${line.itemname}现在的实际数量`,
  }
}
/** Whoever found what the books say, then or now, needs no second look; of anything else nobody can guess what is left. */
const proposed = ({ line, now }: Moved) => ([now, num(line.stockqty)].includes(num(line.actualqty)) ? now : '')

/**
 * A count is booked as the difference to what the books said when it was made. Where they have moved since, somebody
 * says how many lie there now, and that is saved before the bill is checked. Gives the bill as it is stored then, and
 * nothing when it can't be checked yet.
 */
export const checkBooks =
  ({ operations, toSave, missing, number }: BillDocument, stock?: object) =>
  async (bill: Bill): Promise<Partial<Bill> | undefined> => {
    const lines = bill.stockcheckdList ?? []
    const moved = await lookForMoved(bill.comno, lines, stock)
    if (!moved) return undefined
    if (!moved.length) return {}
    let stored: Partial<Bill> | undefined
    async function save(counts: Counts) {
      const fresh = new Map(
        moved!.map((one) => [one.line, recount({ ...one.line, stockqty: one.now }, counts[keyOf(one)])]),
      )
      const stockcheckdList = lines.map((line) => fresh.get(line) ?? line)
      const refusal = missing?.(bill, stockcheckdList)
      if (refusal) return pointOut(refusal)
      const { reply } = await attempt(operations.update!, await toSave!(bill, stockcheckdList))
      stored = reply && { stockcheckdList }
      return reply
    }
    const record = Object.fromEntries(moved.map((one) => [keyOf(one), proposed(one)]))
    const title = '库存有变动，请重新核对'
    await askRows<Counts>({ title, subject: String(bill[number]), rows: moved.map(rowOf), record }, save)
    return stored
  }
