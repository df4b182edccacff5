import { $u, attempt, connectGateway } from '@/api'
import { isSameUser } from '@/api/host'
import type { Reply } from '@/api/request'
import { is } from '@/common/text'
import type { BoundUser, SignIn } from '@/records/session'
import type { MessengerIdentity } from '@/runtime/device/messenger'
import { hasPlugin } from '@/runtime/device/plugins'
import { clientId, unsubscribe } from '@/runtime/device/push'
import { appEvents } from '@/runtime/events'
import { reopenWork } from '@/runtime/opened'
import { goBack, openPage, relaunch, stack, topPage } from '@/runtime/pages'
import { type StoredName, storage } from '@/runtime/storage'
import { type Shop, type UserInfo, useStore } from '@/store'
import { dropOthers, dropOwn, mayEnter, mayLeave, tellElsewhere } from './work'

/**
 * The signed-in session. It lives in storage, one key for each record, and token, user and shops also in the store.
 * What the device knows without anybody signed in outlives every session.
 */
const deviceKeys: StoredName[] = ['vtr:Url', 'vtr:openURL']

export interface Account {
  comnos: string
  username: string
}
export const rememberedAccount = () => {
  const { comnos = '', username = '' } = storage.get('userAccount') ?? {}
  return { comnos: String(comnos), username }
}

/** Only a phone that can lock the password keeps it; browsers offer to do so themselves. */
const rememberPassword = (password: string) => hasPlugin('Phone') && storage.set('password', password)
export const forgetPassword = () => storage.remove('password')
export function rememberedPassword() {
  const { password } = storage.get('userAccount') ?? {}
  if (password) {
    storage.set('userAccount', rememberedAccount())
    rememberPassword(password)
  }
  return password ?? storage.get('password') ?? ''
}

const userOf = ({ user, companyVO }: SignIn, shop: Shop): UserInfo => ({
  cclass: user.cclass ?? '',
  name: user.username ?? '',
  cid: user.cid ?? '',
  usercode: user.usercode ?? '',
  username: user.username ?? '',
  phone: String(user.handphone1 ?? ''),
  comno: shop.comno,
  comnoName: shop.name,
  avatar: user.userpic || user.headurl || import.meta.env.VITE_DEFAULT_AVATAR || '',
  companyVO: companyVO?.name ?? '',
  userID: String(user.id ?? ''),
})

const home = 'pages/index/index'
const signInPage = 'pages/login/login'
const signInPages = [signInPage, 'pages/login/login1', 'pages/login/personage']
const isSignInPage = () => signInPages.includes(topPage.value?.path ?? '')

/** Whatever another user may have left is gone, pages included. */
function clearSession(next: UserInfo) {
  if (isSignInPage()) stack.splice(0, stack.length - 1)
  else relaunch(signInPage)
  storage.clear(deviceKeys)
  useStore().reset()
  dropOthers(next)
}

function writeSession(data: SignIn, shops: Shop[], account: Account, password: string) {
  const store = useStore()
  clearSession(data.user)
  storage.set('userAccount', account)
  rememberPassword(password)
  storage.set('userItem', data.user)
  storage.set('systemList', data.systemList?.[0])
  // Without them the session would end when the app is closed.
  storage.set('userSystemList', data.userSystemList ?? {})
  storage.set('userOtherRoleDTO', data.userOtherRoleDTO ?? {})
  storage.set('wxApi', data.companyVO ?? {})
  storage.set('tishiyinStore', is(data.user.isvoicemsg, 1))
  storage.set('userToken', data.token.token)
  store.setShopList(shops)
  store.setUserInfo(userOf(data, shops[0]!))
  // Another window that starts meanwhile finds the login with all that belongs to it, or none.
  store.setToken(data.token.token)
}

/**
 * The session ran out and the same person is back: the work below the sign-in page goes on where it was, once the
 * backend has been told the shop.
 */
async function resumeSession(data: SignIn, shops: Shop[], before: UserInfo, shop: Shop): Promise<NextStep> {
  const store = useStore()
  storage.set('userToken', data.token.token)
  store.setToken(data.token.token)
  store.setShopList(shops)
  store.setUserInfo(userOf(data, shop))
  if (!(await enterShop())) {
    store.setToken('')
    store.setUserInfo({})
    store.expired = before
    return undefined
  }
  store.expired = null
  appEvents.emit('resumed')
  return 'work'
}

let attempts = 0
/** Only the latest attempt to sign in counts, and none after its page was left: somebody else may have come since. */
async function stillMeant<Answer>(answer: Promise<Answer>) {
  const own = ++attempts
  const page = topPage.value
  const reply = await answer
  return own === attempts && page && stack.includes(page) ? reply : undefined
}

/** Where a finished sign-in leads. */
type NextStep = 'work' | 'shops' | 'home' | undefined

const shopsOf = ({ extra }: Reply<SignIn, { shopList?: Shop[] }>) => {
  const shops = extra?.shopList ?? []
  if (!shops.length) $u.toast('该账号没有可用的门店，请联系管理员')
  return shops
}

export async function signIn(
  account: Account,
  password: string,
  /** Without a choice it is the first shop. */
  { picksShop = true } = {},
): Promise<NextStep> {
  const store = useStore()
  const reply = await stillMeant(
    clientId().then((uniAppCid) =>
      $u.run('login', {
        username: account.username.trim(),
        password: password.trim(),
        cid: Number(account.comnos),
        chooseRole: 0,
        uniAppCid,
      }),
    ),
  )
  if (!reply) return undefined
  const shops = shopsOf(reply)
  if (!shops.length) return undefined
  const before = store.expired
  const shop = shops.find(({ comno }) => comno === before?.comno)
  if (before && shop && isSameUser(before, reply.data.user) && stack.length > 1) {
    rememberPassword(password)
    return resumeSession(reply.data, shops, before, shop)
  }
  if (!(await mayEnter(reply.data.user))) return undefined
  writeSession(reply.data, shops, account, password)
  if (!picksShop) return 'home'
  if (shops.length > 1) {
    storage.set('choosesShop', true)
    return 'shops'
  }
  return (await enterShop()) ? 'home' : undefined
}

/** Signs in as a user whom the messenger's account is bound to; `proof` shows whose account that is. */
export async function signInByMessenger({ cid, handphone1 }: BoundUser, proof: MessengerIdentity) {
  const reply = await stillMeant($u.run('loginofSms', { cid, phone: handphone1, ...proof }))
  const shops = reply ? shopsOf(reply) : []
  if (!reply || !shops.length || !(await mayEnter(reply.data.user))) return
  writeSession(reply.data, shops, rememberedAccount(), rememberedPassword())
  const store = useStore()
  const { openid, unionid } = proof
  store.setUserInfo({ ...store.UserInfo, openid, unionid })
  // With it the login is renewed when it has run out.
  store.setOpenid(openid)
  goHome()
}

/** A person's own session, in which there is only the marketplace. */
export async function signInToMall(phone: string, password: string) {
  const reply = await stillMeant($u.run('shopUserInfoLogin', { phone: phone.trim(), password }))
  if (!reply) return
  const { token, userName = '', phone: number = '', userId = '' } = reply.data
  const user = { comnoName: userName, username: userName, phone: number, usercode: String(userId) }
  const store = useStore()
  // Whose login had run out goes on where it was.
  const isBack = store.expired && isSameUser(store.expired, user) && stack.length > 1
  if (!isBack) {
    if (!(await mayEnter(user))) return
    clearSession(user)
  }
  storage.set('mallType', true)
  store.setUserInfo(user)
  store.setToken(token.token)
  if (isBack) {
    store.expired = null
    appEvents.emit('resumed')
  }
  finishSignIn(isBack ? 'work' : 'home')
}

/** Tells the backend which shop the session works in. */
const enterShop = async (options?: { quiet: boolean }) =>
  Boolean(await $u.run('companyShop', { isJson: true }, options))

/** The home page of another user or shop, and above it what was left there unsaved. */
export function goHome() {
  relaunch(home)
  reopenWork()
  tellElsewhere(useStore().UserInfo)
}
export function finishSignIn(next: NextStep) {
  if (next === 'home') goHome()
  // Who has left the sign-in page already, before the reply came, is back at work.
  else if (next === 'work' && isSignInPage()) goBack()
}

/** Moves the session to another shop; it stays where it was when the backend refuses. */
export async function switchShop(shop: Pick<Shop, 'comno' | 'name'>) {
  const store = useStore()
  const before = store.UserInfo
  store.setUserInfo({ ...before, comno: shop.comno, comnoName: shop.name })
  const { reply: entered, isLost } = await attempt('companyShop', { isJson: true })
  // Signed out while the answer was on its way.
  if (!isSameUser(store.UserInfo, before)) return false
  if (entered) {
    storage.remove('choosesShop')
    // The catalogue knows the app by its shop.
    store.setEpcItem(null)
    connectGateway()
    return true
  }
  store.setUserInfo(before)
  // The backend may have moved all the same.
  if (isLost) await enterShop({ quiet: true })
  return false
}

/** Signs out whoever means it: true when he does. */
export async function signOut(options?: Parameters<typeof logout>[0]) {
  const means = await mayLeave()
  if (means) await logout(options)
  return means
}

/**
 * Ends the session. Nothing of the user stays in memory, in storage or below the sign-in page, and no message comes. Who has
 * unsaved work is asked before.
 */
export async function logout({ keepAccount = true } = {}) {
  const store = useStore()
  const user = store.UserInfo
  const isMall = storage.get('mallType') === true
  store.vuexLogout()
  storage.clear(keepAccount ? [...deviceKeys, 'userAccount', 'password'] : deviceKeys)
  store.reset()
  unsubscribe()
  relaunch(signInPage)
  // No way leads there from the page for shops.
  if (isMall) openPage('pages/login/personage')
  await dropOwn(user)
}
