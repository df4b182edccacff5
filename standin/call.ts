import type { OperationName } from '../src/api/operations.ts'
import { now } from './dates.ts'
import type { Params } from './rows.ts'
import type { Session, World } from './world.ts'

export { Refusal, refuse } from './refusal.ts'

export interface Call {
  world: World
  session: Session
  /** Where the stand-in can be reached, for addresses of pictures. */
  origin: string
  /** When it happens, if that isn't now: the firm's past is made of such calls. */
  at?: string
}
/** The network may deliver a call twice, and the app sends it again when no answer came: it is carried out once. */
export function answerOnce<Reply extends object>(world: World, call: string, mark: unknown, carryOut: () => Reply) {
  if (!mark) return carryOut()
  const key = `${call} ${mark}`
  const reply = (world.answered.get(key) as Reply | undefined) ?? carryOut()
  world.answered.set(key, reply)
  return reply
}
export const timeOf = ({ at }: Call) => at ?? now()

/** Gives the reply's `data`, or an answer with more to it. What can't be done is refused. */
export type Handler = (params: Params, call: Call) => unknown
export type Handlers = Partial<Record<OperationName, Handler>>

export class Answer {
  constructor(
    readonly data: unknown,
    readonly extra: unknown,
  ) {}
}
