import { dialog } from '../feedback'
import { callPlugin, hasPlugin } from './plugins'

/** Whose account of the messenger it is, as the messenger vouches for it. */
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

/** For development: one account that is bound to a user of the stand-in, and one that nobody knows. */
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
/** Only a package with the messenger's own plugin can ask it. */
export const hasMessenger = hasSamples || hasPlugin(plugin)

/** Asks the messenger who its user is. Rejects with what the user should know. */
export async function authorise(): Promise<MessengerIdentity> {
  if (hasSamples) return chooseSample()
  const identity = await callPlugin<MessengerIdentity>(plugin, 'authorise')
  if (!identity?.openid) throw new Error('：微信没有授权')
  return identity
}

/** The messenger itself asks its user about each kind of message. */
export const subscribe = (templates: string[]) => callPlugin(plugin, 'subscribe', { templates })

/** Nothing when the messenger doesn't tell. */
export const readProfile = async (identity: MessengerIdentity): Promise<MessengerProfile | undefined> =>
  hasSamples
    ? { nickname: identity.openid === 'sample-bound' ? '陈立' : '新朋友', headimgurl: '' }
    : callPlugin<MessengerProfile>(plugin, 'readProfile')
