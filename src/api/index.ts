import { toast } from '@/runtime/feedback'
import {
  api,
  type CallName,
  type CallOptions,
  isAnswered,
  noReason,
  type Params,
  type RawReply,
  type Reply,
} from './request'

export type { CallName, Params, RawReply, Reply } from './request'

/**
 * Runs an operation that either succeeds or not. Gives the reply when the backend calls it a success, and nothing
 * otherwise: the user has then been told why.
 */
async function run<Data = any>(
  name: CallName,
  params?: Params,
  options?: CallOptions,
): Promise<Reply<Data> | undefined> {
  try {
    const reply = await api<Data>(name, params, options)
    if (reply.code === 0) return reply
    if (reply.code !== -13) toast(reply.msg || noReason)
  } catch (error) {
    // A call that never went out has explained itself.
    if (!error) return undefined
    const failure = error as Partial<RawReply>
    if (!isAnswered(failure)) options?.onUnanswered?.()
    if (!failure.told) toast(failure.data?.msg || noReason)
  }
  return undefined
}

export const $u = { api, run, toast }
