import { dialog } from '../feedback'
import { callPlugin, hasPlugin } from './plugins'

/** The messenger account of the phone's user. */
export interface MessengerIdentity {
  accessToken: string
  openid: string
  unionid: string
}
export interface MessengerProfile {
  nickname: string
  headimgurl: string
  openid?: string
  unionid?: string
}

const plugin = 'MessengerLogin'

/** For development: one account is bound to a user of the stand-in, the other one isn't. */
async function chooseSample(): Promise<MessengerIdentity> {
  const answer = await dialog({
    title: '测试微信',
    message: '用哪个微信号？',
    confirmText: '已绑定',
    cancelText: '未绑定',
  })
  if (!answer) throw new Error('已取消')
  const openid = answer === 'confirm' ? 'sample-bound' : 'sample-new'
  return { accessToken: `token-${openid}`, openid, unionid: `union-${openid}` }
}
const hasSamples = import.meta.env.DEV && !hasPlugin(plugin)
/** Only phone packages with the messenger's plugin have it. */
export const hasMessenger = hasSamples || hasPlugin(plugin)

/** Signs in with the messenger. Rejects with a message for the user. */
export async function authorise(): Promise<MessengerIdentity> {
  if (hasSamples) return chooseSample()
  const identity = await callPlugin<MessengerIdentity>(plugin, 'authorise')
  if (!identity?.openid) throw new Error('：微信没有授权')
  return identity
}

/** Asks for the permission to send these kinds of messages; the messenger shows the question. */
export const subscribe = (templates: string[]) => callPlugin(plugin, 'subscribe', { templates })

/** Undefined when the messenger doesn't give it. */
export const readProfile = async (identity: MessengerIdentity): Promise<MessengerProfile | undefined> =>
  hasSamples
    ? { nickname: identity.openid === 'sample-bound' ? '陈立' : '新朋友', headimgurl: '' }
    : callPlugin<MessengerProfile>(plugin, 'readProfile')
