import { num, share, tidy } from '@/common/figures'
import type { Line } from '@/records/goods'
import { backRefusal, billSettings, type LineKind, mateOf } from './line/line'
import type { Places } from './line/usePlaces'

/** How goods that were sold or bought get onto the bill that takes them back. */

/** A line of theirs on its way back: all that is left of it, at the price that was agreed. */
export async function backFrom(kind: LineKind, row: Line, left: number, places: Places): Promise<Line> {
  const settings = billSettings()
  const line = { ...row, ...kind.read?.(row), canreturnqty: left }
  const rest = left || num(line.qty)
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

/** Two picks of one line are counted together. */
export const bothRefusal = (picked: Line, line: Line) => backRefusal({ ...line, qty: num(picked.qty) + num(line.qty) })
