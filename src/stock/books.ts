import type { Line } from '@/records/goods'
import { findShelves, pageOfShelves } from './line/count'

/** What the books say of the goods on a bill by now. */

/** Does so many at once; nothing when one of them fails. */
export async function inGroups<Task, Result>(
  tasks: Task[],
  run: (task: Task) => Promise<Result[] | undefined>,
  size = 6,
) {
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
export const codesOf = (lines: Line[]) => [...new Set(lines.map(({ itemcode }) => itemcode))]
/** `stock` says which one of the shop is meant, if that isn't the usual one. */
export const ofGoods = (shop: string | undefined, stock?: object) => async (itemcode: string) =>
  (await findShelves(shop, { ...stock, itemcode }))?.filter((row) => row.itemcode === itemcode)

/** All of a long count is read in pages of the whole stock, where that takes fewer calls. */
export async function readBooks(shop: string | undefined, lines: Line[], stock?: object) {
  const codes = codesOf(lines)
  const first = codes.length > 1 ? await pageOfShelves(shop, 1, stock) : undefined
  if (!first || first.pages >= codes.length) return inGroups(codes, ofGoods(shop, stock))
  const others = Array.from({ length: first.pages - 1 }, (_, place) => place + 2)
  const rest = await inGroups(others, async (page) => (await pageOfShelves(shop, page, stock))?.rows)
  return rest && [...first.rows, ...rest]
}
