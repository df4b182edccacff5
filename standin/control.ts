/** What goes wrong on demand: phones live in lifts and cellars. Send it to /api/standin as JSON. */
export interface Switches {
  /** Milliseconds before each answer. */
  delay?: number
  /** What happens to single operations, by name; `times` says how often, without it always. */
  calls?: Record<string, Fault>
  /** Every login given so far has run out. */
  expire?: boolean
}
export interface Fault {
  /**
   * "refuse" answers with a refusal, "break" with an error page, "drop" does what was asked and closes the line without
   * an answer, "hang" never answers.
   */
  fault: 'refuse' | 'break' | 'drop' | 'hang'
  times?: number
  msg?: string
}

/** The fault that this call meets, if any. */
export function meetFault(switches: Switches, operation: string) {
  const planned = switches.calls?.[operation]
  if (!planned || planned.times === 0) return undefined
  if (planned.times) planned.times--
  return planned
}
