import type { OperationName } from '../src/api/operations.ts'

/** What goes wrong on demand: phones live in lifts and cellars. Send it to /api/standin as JSON. */
export interface Switches {
  /** Milliseconds before each answer. */
  delay?: number
  /**
   * What happens to single operations, by name, and to all others ("*"); `times` says how often, without it always. The
   * catalogue's own go by their path.
   */
  calls?: Partial<Record<OperationName | `mdqt/${string}` | '*', Fault>>
  /** Every login given so far has run out. */
  expire?: boolean
  /** Suppliers of the platform ship at once what was ordered; otherwise within a minute. */
  ships?: boolean
  /** The firm becomes as large as it is after five years, with so many articles. */
  grow?: number
  /** Everybody is told what goods cost, as other backends do: the app has to keep it. */
  tellsCosts?: boolean
  /** All data are as at the start, and nobody is signed in. */
  reset?: boolean
}
export interface Fault {
  /**
   * "refuse" answers with the code and text given, "break" with an error page of the HTTP status given, "drop" does what was asked and closes the line without
   * an answer, "hang" never answers.
   */
  fault: 'refuse' | 'break' | 'drop' | 'hang'
  times?: number
  code?: number
  msg?: string
  status?: number
}

/** The fault that this call meets, if any. An operation can have several names. */
export function meetFault({ calls = {} }: Switches, names: readonly string[]) {
  const planned = calls[(names as readonly OperationName[]).find((name) => calls[name]) ?? '*']
  if (!planned || planned.times === 0) return undefined
  if (planned.times) planned.times--
  return planned
}
