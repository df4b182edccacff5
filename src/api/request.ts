import { dialog, loading, toast } from '@/runtime/feedback'
import { type HttpFailure, type HttpReply, request } from '@/runtime/http'
import { openPage, stack } from '@/runtime/pages'
import { config, secrets } from '@/settings'
import { interceptForm } from './form'
import { isGatewayPath } from './gatewayPaths'
import { gatewayHeader, host, type UserInfo } from './host'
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
}

/** For refusals that come without a word. */
export const noReason = '操作失败，请重试'

/** True when the backend itself has answered, and not just something on the way to it. */
export const isAnswered = (failure?: Partial<RawReply>) => typeof failure?.data?.code === 'number'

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
    openSignIn()
    toast('请先登录！')
    return Promise.reject()
  }
  if (!entry || config.useLocalData) return (await import('./samples')).getJson(name) as Promise<Reply<Data>>

  return carryOut({ name, entry, ...complete(entry, params), options })
}

/** Sends a call, and once more when its login had expired. */
async function carryOut(call: Call, repeated = false): Promise<Reply> {
  const { Token, UserInfo } = host
  const isGet = call.entry.method === 'GET'
  const reply = await (isGet ? sendGet(call) : sendPost(call))
  if (reply.code !== 40006 && (reply.code !== -8 || isGet)) return reply
  const canRefresh = !repeated && call.name !== 'refreshToken'
  if (await renewLogin(Token, UserInfo, canRefresh)) return carryOut(call, true)
  throw { errMsg: 'request:ok', data: reply, told: true } satisfies RawReply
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
    if (params.comno === undefined) params.comno = comno
    params.shopCode = comno
  }
  if (entry.isJSON) params.isJson = true
  if (!entry.noToken && !entry.noCid) params.cid = cid
  return { path, params }
}

async function sendGet(call: Call) {
  const reply = await send(call)
  reply.path = call.path
  if (call.path === 'carvin/getVehicleConfig' && reply.code === -13) {
    toast('该车架号无法识别，请手动选择车型')
    throw { errMsg: 'request:ok', data: reply, told: true } satisfies RawReply
  }
  return showRefusal(call.entry.isForm ? interceptForm(reply) : reply, call.options)
}

async function sendPost(call: Call) {
  try {
    return showRefusal(await send(call), call.options)
  } catch (failure) {
    const { data } = failure as RawReply
    // The page acts on the code with which a payment was refused.
    if (data?.code && call.path === 'erp/pay/getPayH5Url') return data
    throw failure
  }
}

function showRefusal(reply: Reply, options: CallOptions) {
  if (reply.code === -13 && !options.ownsRefusal) dialog({ title: '提示', message: reply.msg || noReason })
  return reply
}

// ---- an expired login ----

let refreshing: Promise<boolean> | undefined

/**
 * True when a call that came back expired can be repeated. One refresh serves all of them; those that come back late
 * find a new login already, unless somebody else has signed in meanwhile.
 */
async function renewLogin(token: string, { usercode }: UserInfo, canRefresh: boolean) {
  if (token === host.Token) {
    if (!canRefresh || !host.Openid) expireLogin()
    else {
      refreshing ??= refresh().finally(() => {
        refreshing = undefined
      })
      if (!(await refreshing)) return false
    }
  }
  return Boolean(host.Token) && host.UserInfo.usercode === usercode
}

async function refresh() {
  const { Appid, Openid, Token, UserInfo } = host
  try {
    const { data } = await api('refreshToken', { appid: Appid, mobile: UserInfo.phone, openid: Openid })
    if (host.Token !== Token) return true
    if (data?.token) {
      host.setToken(data.token)
      host.setUserInfo(mergeUser(UserInfo, data.userInfo))
      return true
    }
    expireLogin()
  } catch (failure) {
    // Without an answer the next call tries again.
    if (isAnswered(failure as RawReply) && host.Token === Token) expireLogin()
  }
  return false
}

/** What the reply doesn't tell stays as it was. */
function mergeUser(user: UserInfo, told: Record<string, string | null> = {}): UserInfo {
  const { nickname, headimgurl, ...fields } = Object.fromEntries(Object.entries(told).filter(([, value]) => value))
  return {
    ...user,
    ...fields,
    name: nickname ?? user.name ?? '',
    avatar: headimgurl ?? (user.avatar || import.meta.env.VITE_DEFAULT_AVATAR || ''),
  }
}

/** The sign-in page opens above the work, which is still there when the same user has signed in again. */
function expireLogin() {
  if (host.Token) host.expired = host.UserInfo
  host.setToken('')
  host.setUserInfo({})
  openSignIn({ i: 1 })
}

const signInPage = 'pages/login/login'
function openSignIn(query = {}) {
  if (!stack.some(({ path }) => path === signInPage)) openPage(signInPage, query)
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
    toast('请求超时，请稍后重试！')
    throw { ...(failure as HttpFailure), told: true } satisfies RawReply
  } finally {
    done()
  }
}

/** Catalogue paths go to the catalogue gateway once the app is connected to it. */
function destination(path: string) {
  const gateway = isGatewayPath(path) ? host.EpcItem : null
  const own = gateway ? gatewayHeader(gateway) : { token: host.Token }
  const header: Record<string, string> = {
    Authorization: secrets.authorization,
    secret_key: secrets.signingKey,
    ...own,
  }
  return { url: `${gateway ? gateway.urlpath : config.requestDomain}/${path}`, header }
}

/** Texts lose the blanks around them, at any depth of records; lists stay as they are. */
function trim<Value>(value: Value): Value {
  if (typeof value === 'string') return value.trim() as Value
  if ((value as object | null | undefined)?.constructor !== Object) return value
  return Object.fromEntries(Object.entries(value as object).map(([key, part]) => [key, trim(part)])) as Value
}

const isJudged = (failure: unknown) => typeof (failure as RawReply | undefined)?.statusCode === 'number'

/** Tells the user what a reply code means, and decides whether the call has failed. */
function judge(raw: HttpReply<Reply>, entry: Operation): Reply {
  const { statusCode, data: reply } = raw
  if (statusCode !== 200) {
    toast(`请求${statusCode}，请稍后重试！`)
    throw { ...raw, told: true } satisfies RawReply
  }
  if (!reply || typeof reply !== 'object') throw raw
  // The gateway writes some codes as texts.
  reply.code = Number(reply.code)
  const msg = reply.msg || noReason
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
      toast(msg)
      break
    case -11:
      console.error(msg)
      dialog({ title: '出错啦', message: msg })
      break
    case -12:
      if (!msg.includes('网箱')) dialog({ title: '温馨提示', message: msg })
      break
    case -14:
      dialog({ title: '温馨提示', message: msg })
      break
    case 1002:
      toast(gatewayMessage(reply))
      break
    default:
      if (entry.method === 'POST' || reply.code === -16) throw raw
      toast(msg)
  }
  throw { ...raw, told: true } satisfies RawReply
}

/** The catalogue gateway puts its reason behind a dash. */
function gatewayMessage(reply: Reply) {
  const message: string = reply.data?.message ?? reply.msg ?? ''
  const reason = message.slice(message.indexOf('-') + 1)
  if (reason.includes('请选择品牌')) return '未能识别该车架号，请确认车架号是否正确，或者手动选择品牌查询 '
  return reason.includes('没有查询数据') ? '' : reason
}
