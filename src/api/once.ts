import { backendNow } from './clock'
import { worker } from './host'
import { type Asks, attempt, type CallName, type CallOptions, newMark } from './index'

/** What was sent and has no answer yet: it may have happened all the same. It can be kept until the app is back. */
export interface Unanswered<Sent extends object = object, Note = undefined> {
  operation: CallName
  sent: Sent
  mark: string
  /** Who has sent it, and in which shop. */
  sender: string
  /** By the backend's clock. */
  since: number
  /** By what the sender finds out what became of it. */
  note?: Note
}

/** Nobody waits for what another user has sent, or for what goes on in another shop. */
export function sender() {
  const { cid, comno, usercode } = worker()
  return [cid, comno, usercode].join()
}

/** So soon after it was sent nobody else has done the same. A dead line is given up only after a minute. */
const soon = 10_000

const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other)

/**
 * Sends one thing at a time, so that it happens once. It is known until its answer comes, and the same once more goes
 * out under the same mark, should the first one still be on its way. What became of it is for the caller to find out.
 * `place` holds it, for those who keep it where it outlives the app.
 */
export function once<Sent extends object, Note = undefined>(place: { last?: Unanswered<Sent, Note> } = {}) {
  const waiting = () => (place.last?.sender === sender() ? place.last : undefined)
  return {
    waiting,
    goOn(kept?: Unanswered<Sent, Note>) {
      place.last = kept
    },
    forget() {
      place.last = undefined
    },
    async send<Data = unknown, Name extends CallName = CallName>(
      operation: Name,
      sent: Sent & Asks<Name>,
      { note, ...options }: { note?: Note } & Pick<CallOptions, 'from' | 'about'> = {},
    ) {
      const last = waiting()
      const isAgain = last?.operation === operation && isSame(last.sent, sent)
      const mark = isAgain ? last.mark : newMark()
      const start = performance.now()
      // The app may be closed before the answer comes.
      place.last = { operation, sent, mark, sender: sender(), since: backendNow(), note }
      const { reply, isLost } = await attempt<Data, Name>(operation, sent, { ...options, mark })
      if (!isLost && place.last?.mark === mark) place.last = undefined
      return { reply, isLost, isJustSent: performance.now() - start < soon || undefined }
    },
  }
}
export type Once<Sent extends object = object, Note = undefined> = ReturnType<typeof once<Sent, Note>>
