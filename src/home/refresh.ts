import { $u, isAnswered, type RawReply } from '@/api'
import type { CallOptions } from '@/api/request'
import { storage } from '@/runtime/storage'
import { inTime } from '@/runtime/wait'
import { useStore } from '@/store'
import { codesOf, flatten, grantedShortcuts, type MenuEntry } from './menu'

/** The user's shortcuts: the stored ones while the backend says that they are current. Nothing without an answer. */
async function readShortcuts(options: CallOptions): Promise<MenuEntry[] | undefined> {
  const { usercode } = useStore().UserInfo
  const version = storage.get('appUserversion') ?? {}
  const stored = storage.get('appUserDefaultList')
  if (stored && options.quiet) return stored
  const check =
    stored && version.templateCode
      ? await $u.api('appUserCheckUserDefault', { usercode, ...version }, options).catch(() => undefined)
      : undefined
  if (check?.data === true) return stored
  const reply = await $u.run('appUserCommonGetUserDefault', { usercode }, options)
  if (!reply) return undefined
  const checkIcon = check?.extra?.checkIcon
  storage.setAll({
    appUserversion: checkIcon ? { ...reply.extra, checkIcon } : { ...reply.extra },
    // Whole: another shop may grant what this one doesn't.
    appUserDefaultList: reply.data ?? [],
  })
  return reply.data ?? []
}

/** Whether the shop's goods move through warehouse tasks; nothing without an answer. */
async function readWarehouse(options: CallOptions) {
  const reply = await $u.api('comnoSystemParameterList', {}, options).catch((failure?: RawReply) => failure?.data)
  if (!isAnswered({ data: reply })) return undefined
  return (reply?.code === 0 && reply.data?.haswms) || '0'
}

/** Once the menu is there, what else was asked for may take so long, or else it comes the next time. */
const patience = 3000

/**
 * Reads what the user may do in the current shop: menu, permissions, shop switches and limits. Gives the shortcuts to
 * show; nothing when the menu is missing, and everything stays as it was. What is stored of another shop doesn't help a
 * new one: there each answer has to come. Behind the user's back it is quiet, and takes the shortcuts as they were last
 * read.
 */
export async function refreshSession({ isNewShop = false, quiet = false } = {}): Promise<MenuEntry[] | undefined> {
  const store = useStore()
  const { comno } = store.UserInfo
  const known = isNewShop ? undefined : storage.get('wmsShow')
  const options = { quiet, unmasked: !isNewShop }
  const others = [readShortcuts(options), readWarehouse(options)] as const
  const menu = await $u.run('getuserApp', {}, { quiet })
  if (!menu?.data || !menu.extra) return undefined
  const soon = <Answer>(answer: Promise<Answer>) =>
    isNewShop ? answer : inTime(answer, patience).catch(() => undefined)
  const [shortcuts = storage.get('appUserDefaultList'), warehouse = known] = await Promise.all([
    soon(others[0]),
    soon(others[1]),
  ])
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
  })
  store.setTabs(JSON.stringify(codesOf(menu.data)))
  if (warehouse !== undefined) store.setwmsShow(warehouse)
  return grantedShortcuts(shortcuts ?? [], functions)
}
