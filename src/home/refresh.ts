import { $u, isAnswered, type RawReply } from '@/api'
import type { CallOptions } from '@/api/request'
import { storage } from '@/runtime/storage'
import { useStore } from '@/store'
import { codesOf, flatten, grantedShortcuts, type MenuEntry } from './menu'

/** The user's shortcuts: the stored ones while the backend says that they are current. Nothing when none are known. */
async function readShortcuts(options: CallOptions): Promise<MenuEntry[] | undefined> {
  const { usercode } = useStore().UserInfo
  const version = storage.get('appUserversion') ?? {}
  const stored = storage.get('appUserDefaultList')
  const check =
    stored && version.templateCode
      ? await $u.api('appUserCheckUserDefault', { usercode, ...version }, options).catch(() => undefined)
      : undefined
  if (check?.data === true) return stored
  const reply = await $u.run('appUserCommonGetUserDefault', { usercode }, options)
  if (!reply) return stored
  const checkIcon = check?.extra?.checkIcon
  storage.set('appUserversion', checkIcon ? { ...reply.extra, checkIcon } : { ...reply.extra })
  return reply.data ?? []
}

/** Whether the shop's goods move through warehouse tasks; nothing without an answer. */
async function readWarehouse(options: CallOptions) {
  const reply = await $u.api('comnoSystemParameterList', {}, options).catch((failure?: RawReply) => failure?.data)
  if (!isAnswered({ data: reply })) return undefined
  return (reply?.code === 0 && reply.data?.haswms) || '0'
}

/**
 * Reads what the user may do in the current shop: menu, permissions, shop switches and limits. Gives the shortcuts to
 * show; nothing when the menu is missing, and everything stays as it was. What is stored of another shop doesn't help a
 * new one: there each answer has to come. Behind the user's back it is quiet, and takes the shortcuts as they were last
 * read.
 */
export async function refreshSession({ isNewShop = false, quiet = false } = {}): Promise<MenuEntry[] | undefined> {
  const store = useStore()
  const { comno } = store.UserInfo
  const shortcuts = (quiet && storage.get('appUserDefaultList')) || (await readShortcuts({ quiet }))
  const known = isNewShop ? undefined : storage.get('wmsShow')
  const [menu, warehouse = known] = await Promise.all([$u.run('getuserApp', {}, { quiet }), readWarehouse({ quiet })])
  if (!menu?.data || !menu.extra) return undefined
  if (isNewShop && (!shortcuts || warehouse === undefined)) return undefined
  if (store.UserInfo.comno !== comno) return undefined

  const { system, userRole, usersystem, companyPay } = menu.extra
  const functions = flatten(menu.data)
  storage.setAll({
    systemList: system,
    userRoleList: userRole,
    userUsersystem: usersystem,
    userOtherRoleDTO: userRole,
    userSystemList: usersystem,
    storeRouter: menu.data,
    companyPay,
    routerList: functions,
    // Whole: another shop may grant what this one doesn't.
    ...(shortcuts && { appUserDefaultList: shortcuts }),
  })
  store.setTabs(JSON.stringify(codesOf(menu.data)))
  if (warehouse !== undefined) store.setwmsShow(warehouse)
  return grantedShortcuts(shortcuts ?? [], functions)
}
