import { type Call, refuse } from './call.ts'
import type { Params } from './rows.ts'
import { inAll } from './seed/dice.ts'
import { num } from './trade.ts'
import type { World } from './world.ts'

/**
 * In some shops goods don't come and go with their bills: tasks of the warehouse follow, and move them. A bill that was
 * entered says whether it is so.
 */
export const isManaged = ({ world, at }: Call, { comno, haswms }: Params) =>
  !at && Number(haswms ?? world.shops.find((shop) => shop.comno === comno)?.haswms) === 1

/** The bill behind a task. Each kind of bill has a table of its own. */
export const billOf = (world: World, prefix: string, { billcode }: Params) =>
  world.table(prefix).find(({ docno }) => docno === billcode) ?? refuse('业务单据不存在')

/** What a task's line says of its goods, and which line of the bill they are. */
export const taskLine = (line: Params): Params => ({
  ...Object.fromEntries(
    'itemcode fcode itemname attribute1 attribute2 attribute3 userdefcode location locationcode'
      .split(' ')
      .map((field) => [field, line[field] ?? '']),
  ),
  minunit: line.minunit || line.unit || '',
  qty: num(line.qty),
  billindexid: line.billindexid ?? line.indexid,
})

/** What was entered in some lines of a task: so many done and missing, never more than there are. */
export function countLines(
  lines: Params[],
  sent: Params[] = [],
  [done, missing]: [string, string],
  more: string[] = [],
) {
  const counts = new Map(sent.map((line) => [Number(line.id), line]))
  for (const id of counts.keys()) if (!lines.some((line) => line.id === id)) refuse('商品不在单据中')
  return lines.map((line): Params => {
    const count = counts.get(line.id)
    if (!count) return line
    const figures = [num(count[done] ?? line[done]), num(count[missing] ?? line[missing])] as const
    if (figures.some((figure) => figure < 0) || inAll(...figures) > inAll(line.qty))
      refuse(`${line.itemname}的数量不正确`)
    const others = Object.fromEntries(more.flatMap((field) => (field in count ? [[field, count[field]]] : [])))
    return { ...line, ...others, [done]: figures[0], [missing]: figures[1] }
  })
}
export function mustBeWhole(lines: Params[], [done, missing]: [string, string]) {
  const open = lines.find((line) => inAll(num(line[done]), num(line[missing])) !== inAll(line.qty))
  if (open) refuse(`${open.itemname}还没有处理完`)
}
