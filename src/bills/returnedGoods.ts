import { num, share, sum, tidy } from '@/common/figures'
import type { Line } from '@/records/goods'
import { toast } from '@/runtime/feedback'
import { backRefusal, billSettings, type LineKind, mateOf } from './line/line'
import type { Places } from './line/usePlaces'

/** Identifies the line of the former bill. A returned line names it as its source. */
function originOf(line: Line) {
  const { sourceoutcode, sourceincode } = line
  if (sourceoutcode) return `${sourceoutcode} ${line.sourceoutindexid}`
  if (sourceincode) return `${sourceincode} ${line.sourceinindexid}`
  return `${line.poutcode ?? line.pincode} ${line.indexid}`
}
/** Whether both belong to the same line of the former bill. */
export const isOfOne = (line: Line, other: Line) => originOf(line) === originOf(other)

/** How many can still be returned, beside the lines that are on the return already. 0 if unknown. */
export const leftBeside = (left: number, known: readonly Line[] = []) =>
  left && tidy(left + sum(known, ({ qty }) => num(qty)))

/**
 * Makes a return line of a former one, at its price. It has all that is `left`, or the whole quantity if that isn't known.
 * Undefined if nothing is left.
 */
export async function backFrom(
  kind: LineKind,
  row: Line,
  left: number | undefined,
  places: Places,
  known?: readonly Line[],
) {
  const settings = billSettings()
  const line: Line = { ...row, ...kind.read?.(row), canreturnqty: left }
  const rest = leftBeside(left ?? num(line.qty), known)
  if (rest <= 0) return void toast(left === 0 ? '已全部退回' : '可退数量已全部在退货单上')
  // No whole boxes are left: count in pieces.
  if (line.lotunitcode && !Number.isInteger(tidy(rest / mateOf(line)))) {
    const piece = (await places.units(line.lotunitcode))?.find(({ mateqty }) => num(mateqty) === 1)
    if (piece) Object.assign(line, { unit: piece.currentunit, mateqty: 1 })
    kind.changed(line, 'mateqty', settings)
  }
  line.unittotalqty = -share(rest, mateOf(line))
  kind.changed(line, 'unittotalqty', settings)
  return line
}

/** Why a return can't be saved: its lines together return more than is left of a former line. Empty if it can. */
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
/** Why two picked lines can't be merged. */
export const bothRefusal = (picked: Line, line: Line) => tooManyBack([line, picked])
