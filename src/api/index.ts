import { toast } from '@/runtime/feedback'
import { api, type CallName, type CallOptions, type Params, type RawReply, type Reply } from './request'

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
    if (Number(reply.code) === 0) return reply
    if (reply.code !== -13) toast(reply.msg || '操作失败，请重试')
  } catch (failure) {
    const { statusCode, data, told } = (failure ?? {}) as Partial<RawReply>
    if (failure && !statusCode && !data) options?.onUnanswered?.()
    if (data?.msg && !told) toast(data.msg)
  }
  return undefined
}

export const $u = { api, run, toast }
