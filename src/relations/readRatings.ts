import { $u } from '@/api'
import { newRatings } from './ratings'

/** What is rated: "1" on return visits, "6" about orders. */
export type Scheme = '1' | '6'

/** Ratings to fill in; nothing when what is rated could not be had. */
export async function readRatings(type: Scheme) {
  const reply = await $u.run('schemeGetList', { type })
  return reply && newRatings(reply.data ?? [])
}
