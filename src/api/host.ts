/** What sign-in tells about the user; fields that pages use by name. */
export interface UserInfo {
  userID?: string
  usercode?: string
  username?: string
  name?: string
  phone?: string
  openid?: string
  unionid?: string
  avatar?: string
  cclass?: string
  /** Company. */
  cid?: string | number
  companyVO?: string
  /** Current shop. */
  comno?: string
  comnoName?: string
}

/** Connection to the catalogue gateway. */
export interface EpcItem {
  urlpath: string
  token: string
  channel: string
  currentTime: string
  comno: string
  cid: string
  baseUrl?: string
}

/** What the request layer needs to know about the session; the store is one. */
export interface Host {
  NetworkConnected: boolean
  Token: string
  UserInfo: UserInfo
  EpcItem: EpcItem | null
  Openid: string
  Appid: string
  /** Who was signed in when the login expired, until somebody signs in again. */
  expired: UserInfo | null
  setToken: (token: string) => void
  setUserInfo: (user: UserInfo) => void
  setEpcItem: (gateway: EpcItem | null) => void
}

export let host: Host

export function installApi(session: Host) {
  host = session
}

/** Who is at work; the same person while a login has run out. */
export const worker = () => host.expired ?? host.UserInfo

/** Whose unsaved work it is, and in which shop. */
export const ownerOf = ({ cid, usercode, comno }: UserInfo) => [cid, usercode, comno].join()

/**
 * Names the shop that a call is about, where it isn't the one in which the user works by now. That one goes with every
 * call that asks for it.
 */
export const inShop = (comno?: string | number | null): { comno?: string } =>
  comno && String(comno) !== String(worker().comno ?? '') ? { comno: String(comno) } : {}

/** Firms number their users alike. */
type Who = Pick<UserInfo, 'usercode' | 'cid'> | null
export const isSameUser = (one?: Who, other?: Who) =>
  String(one?.usercode ?? '') === String(other?.usercode ?? '') && String(one?.cid ?? '') === String(other?.cid ?? '')

const gatewayFields = ['cid', 'comno', 'currentTime', 'token', 'urlpath', 'channel'] as const

/** What the catalogue gateway wants to know with every request. */
export function gatewayHeader(gateway: EpcItem): Record<string, string> {
  const { userID, usercode } = host.UserInfo
  return {
    ...Object.fromEntries(gatewayFields.map((field) => [field, String(gateway[field] ?? '')])),
    userid: userID || usercode || '',
  }
}
