import { $u } from '@/api'
import { storage } from '@/runtime/storage'
import { useStore } from '@/store'
import { codesOf, flatten, grantedShortcuts, type MenuEntry, type MenuNode } from './menu'

/** The user's shortcuts: the stored ones while the backend says that they are current. */
async function readShortcuts() {
  const { usercode } = useStore().UserInfo
  const version = storage.get('appUserversion') ?? {}
  const stored = storage.get('appUserDefaultList') ?? []
  const check = version.templateCode
    ? await $u.api('appUserCheckUserDefault', { usercode, ...version }).catch(() => undefined)
    : undefined
  if (check?.data === true) return stored
  const reply = await $u.run('appUserCommonGetUserDefault', { usercode })
  if (!reply) return stored
  const checkIcon = check?.extra?.checkIcon
  storage.set('appUserversion', { ...reply.extra, ...(checkIcon && { checkIcon }) })
  return (reply.data ?? []) as MenuEntry[]
}

/**
 * Reads what the user may do in the current shop: menu, permissions, shop switches and limits. Gives the shortcuts to
 * show; nothing when the backend didn't answer, and everything stays as it was.
 */
export async function refreshSession(): Promise<MenuEntry[] | undefined> {
  const store = useStore()
  const { comno } = store.UserInfo
  const shortcuts = await readShortcuts()
  const [menu, parameters] = await Promise.all([
    $u.run<MenuNode[]>('getuserApp'),
    $u.api('comnoSystemParameterList').catch(() => undefined),
  ])
  if (store.UserInfo.comno !== comno) return undefined
  if (parameters) store.setwmsShow((parameters.code === 0 && parameters.data?.haswms) || '0')
  if (!menu?.data || !menu.extra) return undefined

  const { system, userRole, usersystem, companyPay } = menu.extra
  const functions = flatten(menu.data)
  const kept = grantedShortcuts(shortcuts, functions)
  storage.setAll({
    systemList: system,
    userRoleList: userRole,
    userUsersystem: usersystem,
    userOtherRoleDTO: userRole,
    userSystemList: usersystem,
    storeRouter: menu.data,
    companyPay,
    routerList: functions,
    appUserDefaultList: kept,
  })
  store.setTabs(JSON.stringify(codesOf(menu.data)))
  return kept
}
