import { num, share, sum, tidy } from '@/common/figures'
import type { Line } from '@/records/goods'
import { toast } from '@/runtime/feedback'
import { backRefusal, billSettings, type LineKind, mateOf } from './line/line'
import type { Places } from './line/usePlaces'

/** How goods that were sold or bought get onto the bill that takes them back. */

/** The line of a bill that goods came with. On their way back they name it. */
function originOf(line: Line) {
  const { sourceoutcode, sourceincode } = line
  if (sourceoutcode) return `${sourceoutcode} ${line.sourceoutindexid}`
  if (sourceincode) return `${sourceincode} ${line.sourceinindexid}`
  return `${line.poutcode ?? line.pincode} ${line.indexid}`
}
export const isOfOne = (line: Line, other: Line) => originOf(line) === originOf(other)

/** How many of a line are left beside those that are on their way back; nothing where that isn't known. */
export const leftBeside = (left: number, known: readonly Line[] = []) =>
  left && tidy(left + sum(known, ({ qty }) => num(qty)))

/** A line of theirs on its way back: all that is left of it, at the price that was agreed. */
export async function backFrom(kind: LineKind, row: Line, left: number, places: Places, known?: readonly Line[]) {
  const settings = billSettings()
  const line: Line = { ...row, ...kind.read?.(row), canreturnqty: left }
  const rest = leftBeside(left || num(line.qty), known)
  if (rest <= 0) return void toast('可退数量已全部在退货单上')
  // What is left of a box that was opened counts in pieces.
  if (line.lotunitcode && !Number.isInteger(tidy(rest / mateOf(line)))) {
    const piece = (await places.units(line.lotunitcode))?.find(({ mateqty }) => num(mateqty) === 1)
    if (piece) Object.assign(line, { unit: piece.currentunit, mateqty: 1 })
    kind.changed(line, 'mateqty', settings)
  }
  line.unittotalqty = -share(rest, mateOf(line))
  kind.changed(line, 'unittotalqty', settings)
  return line
}

/** On however many lines they stand, no more goes back than is left of what came. */
export function tooManyBack(lines: Line[]) {
  for (const line of lines) {
    const qty = sum(
      lines.filter((other) => isOfOne(other, line)),
      (other) => num(other.qty),
    )
    const refusal = backRefusal({ ...line, qty })
    if (refusal) return `${line.itemname}${refusal}`
  }
  return ''
}
export const bothRefusal = (picked: Line, line: Line) => tooManyBack([line, picked])
