import { num, tidy } from '@/common/figures'
import { isGiven } from '@/common/text'
import type { Field } from '@/components/form/rows'

/** The fields in which a line is counted: what is done, what is missing, and how many there are. */
export interface Tally<L> {
  done: Field<L>
  missing: Field<L>
  of: Field<L>
  /** Not all of them may have come this far. */
  come?: Field<L>
}
/** Quantities may have decimals, and sums of them a tail. */
const figure = (value: unknown) => tidy(num(value))
export const figuresOf = <L extends object>(line: L, { done, missing, of, come = of }: Tally<L>) => ({
  done: figure(line[done]),
  missing: figure(line[missing]),
  of: figure(line[of]),
  /** So many can be done. */
  most: figure(line[isGiven(line[come]) ? come : of]),
})
export function isDone<L extends object>(line: L, tally: Tally<L>) {
  const { done, of } = figuresOf(line, tally)
  return done === of
}

/** The line that a scan means: the first of these goods that has room for one more, or else the first. */
export function findLine<L extends object>(lines: readonly L[], isMeant: (line: L) => boolean, tally: Tally<L>) {
  let full = -1
  for (const [place, line] of lines.entries()) {
    if (!isMeant(line)) continue
    const { done, most } = figuresOf(line, tally)
    if (tidy(done + 1) <= most) return { place, isFull: false }
    if (full < 0) full = place
  }
  return full < 0 ? undefined : { place: full, isFull: true }
}

/** So many more are done, within what there is. What was thought to be missing came after all. */
export function withMore<L extends object>(line: L, more: number, tally: Tally<L>): L {
  const { done, missing, of, most } = figuresOf(line, tally)
  const now = Math.min(Math.max(tidy(done + more), 0), most)
  return { ...line, [tally.done]: now, [tally.missing]: Math.min(missing, tidy(of - now)) }
}

/** One figure of a line was typed. Whatever isn't there is missing, and the other way round. */
export function withRest<L extends object>(line: L, before: L, tally: Tally<L>): L {
  const { done, missing, of } = figuresOf(line, tally)
  const left = (count: number) => Math.max(tidy(of - count), 0)
  if (line[tally.done] !== before[tally.done]) return { ...line, [tally.missing]: left(done) }
  if (line[tally.missing] !== before[tally.missing]) return { ...line, [tally.done]: left(missing) }
  return line
}

/** What was changed here on a line, and not saved yet. */
export interface Edit<L> {
  /** The line as it was stored when it was changed, and as it was sent without an answer. */
  before: string
  sent?: string
  now: Partial<L>
  /** It was refused as it is. */
  isRefused?: boolean
}
/** Whether a line that is stored like this by now was changed by somebody else. */
export const isClash = <L>({ before, sent, now }: Edit<L>, stored: string) =>
  ![before, sent, JSON.stringify(now)].includes(stored)
