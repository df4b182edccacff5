import { dialog, loading, toast } from '@/runtime/feedback'
import { type HttpFailure, type HttpReply, request, timeoutMessage } from '@/runtime/http'
import { openPage, topPage } from '@/runtime/pages'
import { storage } from '@/runtime/storage'
import { config, secrets } from '@/settings'
import { interceptForm } from './form'
import { isGatewayPath } from './gatewayPaths'
import { host } from './host'
import { type Operation, type OperationName, operations } from './operations'
import type { SampleName } from './samples'

/** What the backend answers: 0 is success, every other code says why not. */
export interface Reply<Data = any> {
  code: number
  msg: string
  data: Data
  extra?: any
  /** The path that was asked, on GET. */
  path?: string
}

/** What a rejected call carries; `data` is missing when the server sent no reply. */
export type RawReply = Partial<HttpReply<Reply>> & {
  errMsg: string
  /** The user has already read why. */
  told?: boolean
}

export type CallName = OperationName | SampleName
export type Params = object
export interface CallOptions {
  /** The page shows a refusal (code -13) itself, in place of the dialog. */
  ownsRefusal?: boolean
  /** Told when the call went out and no answer came back: what it asked for may have happened all the same. */
  onUnanswered?: () => void
  /** The call goes out a second time, after its login was refreshed. */
  repeated?: boolean
}

/**
 * Calls a backend operation by name. Resolves with the reply for the codes 0, 1, -9 and -13 (and -8 on GET);
 * rejects with the raw reply for all others, and with nothing when the call could not be sent at all.
 */
export async function api<Data = any>(
  name: CallName,
  params: Params = {},
  options: CallOptions = {},
): Promise<Reply<Data>> {
  if (!host.NetworkConnected) {
    toast('当前无网络，请稍后重试！')
    return Promise.reject()
  }
  const entry: Operation | undefined = operations[name as OperationName]
  if (entry && !entry.noToken && !host.Token) {
    askToSignIn()
    return Promise.reject()
  }
  if (!entry || config.useLocalData) return (await import('./samples')).getJson(name) as Promise<Reply<Data>>

  const call: Call = { name, entry, ...complete(entry, params), options }
  return entry.method === 'GET' ? sendGet(call) : sendPost(call)
}

interface Call {
  name: CallName
  entry: Operation
  path: string
  params: Params
  options: CallOptions
}

/** The path and parameters of a call, by the flags of its operation. Lists travel as they are. */
function complete(entry: Operation, given: Params): Pick<Call, 'path' | 'params'> {
  const path = entry.baobiao ? `top/${entry.path}` : entry.path
  if (Array.isArray(given)) return { path, params: given }
  if (entry.noUrlData) return { path: path + (given as { id: string }).id, params: {} }

  const { comno = '', cid = '' } = host.UserInfo
  const params: Record<string, unknown> = { ...given }
  if (entry.noQP) params.noQP = true
  if (!entry.noComno) {
    if (!('comno' in params)) params.comno = comno
    params.shopCode = comno
  }
  if (entry.isJSON) params.isJson = true
  if (!entry.noToken && !entry.noCid) params.cid = cid
  return { path, params }
}

async function sendGet(call: Call) {
  const reply = await send(call)
  if (reply.code === 40006) {
    expireLogin()
    throw { errMsg: 'request:ok', data: reply, told: true } satisfies RawReply
  }
  reply.path = call.path
  if (call.entry.isForm) return interceptForm(reply)
  if (call.path === 'carvin/getVehicleConfig' && reply.code === -13) {
    toast('该车架号无法识别，请手动选择车型')
    throw { errMsg: 'request:ok', data: reply, told: true } satisfies RawReply
  }
  return showRefusal(reply, call.options)
}

async function sendPost(call: Call): Promise<Reply> {
  let reply: Reply
  try {
    reply = await send(call)
  } catch (failure) {
    if (call.path === 'day/app/dailyReport') return false as unknown as Reply
    if (call.path === 'erp/pay/getPayH5Url') return (failure as RawReply).data as Reply
    throw failure
  }
  if (reply.code !== 40006 && reply.code !== -8) return showRefusal(reply, call.options)
  await refreshLogin(call, reply)
  return api(call.name, call.params, { ...call.options, repeated: true })
}

function showRefusal(reply: Reply, options: CallOptions) {
  if (reply.code === -13 && !options.ownsRefusal) dialog({ title: '提示', message: reply.msg })
  return reply
}

// ---- an expired login ----

let refreshing: Promise<void> | undefined

/** One refresh serves every call that came back expired. Rejects with the reply when the login can't be refreshed. */
async function refreshLogin({ name, options }: Call, expired: Reply) {
  const failed = { errMsg: 'request:ok', data: expired, told: true } satisfies RawReply
  if (!host.Openid || name === 'refreshToken' || options.repeated) {
    expireLogin()
    throw failed
  }
  refreshing ??= requestNewToken().finally(() => {
    refreshing = undefined
  })
  try {
    await refreshing
  } catch {
    throw failed
  }
}

async function requestNewToken() {
  const reply = await api('refreshToken', {
    appid: host.Appid,
    mobile: host.UserInfo.phone,
    openid: host.Openid,
  }).catch((failure?: RawReply) => {
    if (failure?.data) expireLogin()
    throw failure
  })
  const { token, userInfo } = reply.data ?? {}
  if (!token) {
    expireLogin()
    throw reply
  }
  host.setToken(token)
  if (!userInfo) return
  host.setUserInfo({
    ...host.UserInfo,
    ...userInfo,
    name: userInfo.nickname || '',
    phone: userInfo.phone || '',
    avatar: userInfo.headimgurl || import.meta.env.VITE_DEFAULT_AVATAR || '',
  })
}

const signInPage = 'pages/login/login'

/** The sign-in page opens above the work, which is still there when the same user has signed in again. */
function expireLogin() {
  if (host.Token) host.expired = host.UserInfo
  host.setToken('')
  host.setUserInfo({})
  askToSignIn({ i: 1 })
}

function askToSignIn(query = {}) {
  if (topPage.value?.path !== signInPage) openPage(signInPage, query)
  toast('请先登录！')
}

// ---- on the wire ----

const maskDelay = 1000
const longestMask = 5000

/** Shows the mask for a request that takes long, but never keeps the user out for long. */
function watchOverRequest() {
  let close = () => {}
  const open = setTimeout(() => {
    close = loading('请求中...')
  }, maskDelay)
  const limit = setTimeout(() => close(), maskDelay + longestMask)
  return () => {
    clearTimeout(open)
    clearTimeout(limit)
    close()
  }
}

async function send({ entry, path, params }: Call): Promise<Reply> {
  const done = entry.noLoading ? () => {} : watchOverRequest()
  try {
    const { url, header } = destination(path)
    const asForm = (params as { isJson?: unknown }).isJson === true || path === 'user/changePassword'
    header['Content-Type'] = `application/${asForm ? 'x-www-form-urlencoded' : 'json'};charset=UTF-8`
    const raw = await request<Reply>({ url, method: entry.method, header, data: trim(params) })
    return judge(raw, entry)
  } catch (failure) {
    if (isJudged(failure)) throw failure
    toast(
      (failure as HttpFailure).errMsg === timeoutMessage
        ? '请求超时，请稍后重试！'
        : '网络连接失败，请检查网络后重试！',
    )
    throw { ...(failure as HttpFailure), told: true } satisfies RawReply
  } finally {
    done()
  }
}

/** Catalogue paths go to the catalogue gateway once the app is connected to it. */
function destination(path: string) {
  const header: Record<string, string> = { Authorization: secrets.authorization, secret_key: secrets.signingKey }
  const gateway = isGatewayPath(path) ? host.EpcItem : null
  if (!gateway) return { url: `${config.requestDomain}/${path}`, header: { ...header, token: host.Token } }
  const { cid, comno, currentTime, token, urlpath, channel } = gateway
  const user = storage.get<{ userID?: string; usercode?: string }>('UserInfo')
  const userid = user?.userID || user?.usercode || ''
  return {
    url: `${urlpath}/${path}`,
    header: { ...header, cid, comno, currentTime, token, urlpath, channel, userid } as Record<string, string>,
  }
}

/** Texts lose the blanks around them, at any depth of records; lists stay as they are. */
function trim<Value>(value: Value): Value {
  if (typeof value === 'string') return value.trim() as Value
  if (!value || typeof value !== 'object' || Array.isArray(value)) return value
  return Object.fromEntries(Object.entries(value).map(([key, part]) => [key, trim(part)])) as Value
}

const isJudged = (failure: unknown) => typeof (failure as RawReply | undefined)?.statusCode === 'number'

/** Tells the user what a reply code means, and decides whether the call has failed. */
function judge(raw: HttpReply<Reply>, entry: Operation): Reply {
  const { statusCode, data: reply } = raw
  const reject = (tell?: () => void): never => {
    tell?.()
    throw { ...raw, told: Boolean(tell) } satisfies RawReply
  }
  if (statusCode !== 200) return reject(() => toast(`请求${statusCode}，请稍后重试！`))
  if (!reply || typeof reply !== 'object') return reject()
  const { msg = '' } = reply
  switch (reply.code) {
    case 0:
    case 1:
    case -8:
    case -9:
    case -13:
    case 40006:
      return reply
    case -1:
    case -2:
      return reject(() => toast(msg))
    case -11:
      console.error(msg)
      return reject(() => dialog({ title: '出错啦', message: msg }))
    case -12:
      return reject(msg.includes('网箱') ? undefined : () => dialog({ title: '温馨提示', message: msg }))
    case -14:
      return reject(() => dialog({ title: '温馨提示', message: msg }))
    case 1002:
      return reject(() => toast(gatewayMessage(reply)))
    default:
      return reject(entry.method === 'GET' && reply.code !== -16 ? () => toast(msg) : undefined)
  }
}

/** The catalogue gateway puts its reason behind a dash. */
function gatewayMessage(reply: Reply) {
  const message: string = reply.data?.message ?? reply.msg ?? ''
  const reason = message.slice(message.indexOf('-') + 1)
  if (reason.includes('请选择品牌')) return '未能识别该车架号，请确认车架号是否正确，或者手动选择品牌查询 '
  return reason.includes('没有查询数据') ? '' : reason
}
