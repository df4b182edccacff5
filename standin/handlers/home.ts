import { accounts } from '../accounts.ts'
import { Answer, type Call, type Handlers } from '../call.ts'
import { now, today } from '../dates.ts'
import { cash } from '../journals/cash.ts'
import { dealings } from '../journals/stock.ts'
import { cent } from '../seed/dice.ts'
import { permissionTree, usualShortcuts } from '../seed/jobs.ts'
import { menuLists } from '../seed/menu.ts'
import { banners, payeeCode } from '../seed/pictures.ts'
import { roles } from '../seed/settings.ts'
import { accountOf, ownSettingsOf, switchesOf } from '../users.ts'

const templateCode = 'T1'
const version = 1

/** The functions that a user keeps on the workbench, once they have chosen them. */
const shortcutsOf = ({ world, session }: Call) =>
  world.table('shortcuts').find(({ usercode }) => usercode === session.usercode)

export const handlers: Handlers = {
  getuserApp: (_params, call) =>
    new Answer(permissionTree(accountOf(call)), {
      system: switchesOf(call.world),
      userRole: roles[accountOf(call)],
      usersystem: ownSettingsOf(call.world, call.session.usercode),
      companyPay: {},
    }),
  appUserCommon: () => ({ ...menuLists(), templateCode, version }),
  appUserCheckUserDefault: (_params, call) => Boolean(shortcutsOf(call)),
  appUserCommonGetUserDefault: (_params, call) =>
    new Answer(shortcutsOf(call)?.commonList ?? usualShortcuts(accountOf(call)), { templateCode, version }),
  appUserCommonSaveAndUpdate({ commonList = [] }, call) {
    const { usercode } = call.session
    const known = shortcutsOf(call)
    if (known) known.commonList = commonList
    else call.world.table('shortcuts').push({ usercode, commonList })
  },
  appUserCommonClearVersion: () => null,
  appUserCommonAdvertising: () => ({ topBanner: banners, bannerTime: 4, appColour: 0 }),
  mallHomeData: () => ({
    carouselTopList: banners.map(({ imgurl }, place) => ({ imgurl, link: place ? '' : '/pages/conserve/conserve' })),
  }),
  appVersionNewestVersion: () => null,
  adminEpcSign(_params, { world, session, origin }) {
    const token = `catalogue-${world.nextId('logins')}`
    world.catalogueTokens.add(token)
    const urlpath = origin.replace(/api$/, 'gateway')
    return { urlpath, token, channel: 'app', currentTime: now(), comno: session.comno, cid: accounts.admin.shop }
  },
  selectBingding: () => null,
  shopGetPayeeCode: () => payeeCode,

  /** What the user's shop has sold and taken in today. */
  amountAndCustomer(_params, { world, session }) {
    const isHere = ({ comno }: { comno: string }) => comno === session.comno
    const sold = dealings(world).filter(
      (entry) => isHere(entry) && entry.functioncode === 'P0401' && entry.docdate.startsWith(today()),
    )
    const received = cash
      .standing(world)
      .filter((entry) => isHere(entry) && entry.kind === 'receipt' && entry.accountdate.startsWith(today()))
    return {
      receiptAmount: cent(received.reduce((sum, { amount }) => sum + amount, 0)),
      saleBillQty: new Set(sold.map(({ docno }) => docno)).size,
    }
  },
}
