import { followKeyboard } from './runtime/keyboard'
import { openPage, parseUrl, relaunch } from './runtime/pages'
import { storage } from './runtime/storage'
import { type Shop, type UserInfo, useStore } from './store'

const home = 'pages/index/index'
const signIn = 'pages/login/login'

/** The work of a start: follow the device, then restore the session or ask to sign in. */
export function launch() {
  const store = useStore()
  followKeyboard((height) => store.setWindowResize(height > 0))

  const address = parseUrl(location.hash.slice(1))
  if (!restoreSession()) return
  if (address && address.path !== home) openPage(address.path, address.query)
}

/** False when somebody has to sign in first. */
function restoreSession() {
  const store = useStore()
  const token = storage.get<string>('Token')
  if (!token) {
    relaunch(signIn)
    return false
  }
  relaunch(home)
  const complete = ['userSystemList', 'userOtherRoleDTO', 'wxApi'].every((key) => storage.get(key))
  if (!complete && !storage.get('mallType')) {
    storage.clear(['vtr:Url'])
    openPage(signIn)
    return false
  }
  const user = storage.get<UserInfo>('UserInfo') ?? {}
  store.setToken(token)
  store.setUserInfo(user)
  store.setShopList(storage.get<Shop[]>('ShopList') ?? [])
  store.setOpenid(user.openid ?? '')
  return true
}
