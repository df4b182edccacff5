import { num, tidy } from '@/common/figures'
import { isGiven } from '@/common/text'
import type { Field } from '@/components/form/rows'

/** The fields of a line for the done and the missing quantity, and for the total of both (`of`). */
export interface Tally<L> {
  done: Field<L>
  missing: Field<L>
  of: Field<L>
  /** The quantity that has arrived for this step, if that can be less than the total. */
  come?: Field<L>
}
/** `tidy` removes the rounding errors of decimals. */
const figure = (value: unknown) => tidy(num(value))
export const figuresOf = <L extends object>(line: L, { done, missing, of, come = of }: Tally<L>) => ({
  done: figure(line[done]),
  missing: figure(line[missing]),
  of: figure(line[of]),
  /** The most that can be done. */
  most: figure(line[isGiven(line[come]) ? come : of]),
})
export function isDone<L extends object>(line: L, tally: Tally<L>) {
  const { done, of } = figuresOf(line, tally)
  return done === of
}

/** Whether there is room for another piece, beside those that are missing. */
export function isOpen<L extends object>(line: L, tally: Tally<L>) {
  const { done, missing, of, most } = figuresOf(line, tally)
  return tidy(done + 1) <= most && tidy(done + missing + 1) <= of
}
/** The same if the missing pieces were found. */
export const isShort = <L extends object>(line: L, tally: Tally<L>) => isOpen({ ...line, [tally.missing]: 0 }, tally)

/** The line for a scan of these goods: the first that is open, then one with missing pieces, or else the first. */
export function findLine<L extends object>(lines: readonly L[], tally: Tally<L>) {
  const fitting = lines.find((line) => isOpen(line, tally)) ?? lines.find((line) => isShort(line, tally))
  return { line: fitting ?? lines[0], isFull: !fitting }
}

/** Adds `more` to the done quantity, up to the most. Lowers the missing quantity if both exceed the total. */
export function withMore<L extends object>(line: L, more: number, tally: Tally<L>): L {
  const { done, missing, of, most } = figuresOf(line, tally)
  const now = Math.min(Math.max(tidy(done + more), 0), most)
  return { ...line, [tally.done]: now, [tally.missing]: Math.min(missing, tidy(of - now)) }
}

/** One quantity was typed: computes the other one, so that both make up the total. */
export function withRest<L extends object>(line: L, before: L, tally: Tally<L>): L {
  const { done, missing, of } = figuresOf(line, tally)
  const left = (count: number) => Math.max(tidy(of - count), 0)
  if (line[tally.done] !== before[tally.done]) return { ...line, [tally.missing]: left(done) }
  if (line[tally.missing] !== before[tally.missing]) return { ...line, [tally.done]: left(missing) }
  return line
}

/** What didn't come is missing in this step, too. Not every backend counts it so when the step begins. */
export function withLack<L extends object>(line: L, tally: Tally<L>): L {
  const { done, missing, of, most } = figuresOf(line, tally)
  const lack = tidy(of - Math.max(done, most))
  return lack > missing ? { ...line, [tally.missing]: lack } : line
}

/** An unsaved change of a line. */
export interface Edit<L> {
  /** The stored line before the change, and the one that was sent last, both as JSON. */
  before: string
  sent?: string
  now: Partial<L>
  /** The backend has refused it. */
  isRefused?: boolean
}
/** True when the line, as it is stored now, was changed by somebody else. */
export const isClash = <L>({ before, sent, now }: Edit<L>, stored: string) =>
  ![before, sent, JSON.stringify(now)].includes(stored)
