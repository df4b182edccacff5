import { $u } from '@/api'
import { newRatings } from './ratings'

/** The set of questions: "1" for return visits, "6" for orders. */
export type Scheme = '1' | '6'

/** Reads the questions for a new rating. Undefined when that fails. */
export async function readRatings(type: Scheme) {
  const reply = await $u.run('schemeGetList', { type })
  return reply && newRatings(reply.data ?? [])
}
