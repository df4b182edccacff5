import { accounts } from '../accounts.ts'
import { Answer, type Call, type Handlers, paged } from '../call.ts'
import { now, today } from '../dates.ts'
import { menuLists, permissionTree, usualShortcuts } from '../seed/menu.ts'
import { banners, payeeCode } from '../seed/pictures.ts'
import { roles } from '../seed/settings.ts'
import { switchesOf } from './parameters.ts'
import { accountOf } from './session.ts'

const templateCode = 'T1'
const version = 1

/** How many bills of the user's shop wait in each state. */
const waiting = ({ world, session }: Call, kind: 'outm' | 'inm', labels: string[]) =>
  labels.map((model, approval) => ({
    model,
    num: world[kind].filter((bill) => bill.comno === session.comno && bill.approval === approval).length,
  }))
const nothing = (...models: string[]) => models.map((model) => ({ model, num: 0 }))
const none = () => paged([], {})

export const home: Handlers = {
  getuserApp: (_params, call) =>
    new Answer(permissionTree(accountOf(call)), {
      system: switchesOf(call.world),
      userRole: roles[accountOf(call)],
      usersystem: { userInmCommodityOrientation: '1' },
      companyPay: {},
    }),
  comnoSystemParameterList: () => ({ haswms: '0' }),
  appUserCommon: () => ({ ...menuLists(), templateCode, version }),
  appUserCheckUserDefault: (_params, call) => call.world.shortcuts.has(call.session.usercode),
  appUserCommonGetUserDefault: (_params, call) =>
    new Answer(call.world.shortcuts.get(call.session.usercode) ?? usualShortcuts(), { templateCode, version }),
  appUserCommonSaveAndUpdate({ commonList }, { world, session }) {
    world.shortcuts.set(session.usercode, commonList ?? [])
  },
  appUserCommonClearVersion: () => null,
  appUserCommonAdvertising: () => ({ topBanner: banners, bannerTime: 4, appColour: 0 }),
  appVersionNewestVersion: () => null,
  adminEpcSign(_params, { world, session, origin }) {
    const token = `catalogue-${world.nextId()}`
    world.catalogueTokens.add(token)
    const urlpath = origin.replace(/api$/, 'gateway')
    return { urlpath, token, channel: 'app', currentTime: now(), comno: session.comno, cid: accounts.admin.shop }
  },
  selectBingding: () => null,
  lyBrandBrandImage: () => [],
  shopapItemCollectionListIds: () => [],
  shopGetPayeeCode: () => payeeCode,

  erphomeOutmTotal: (_params, call) => waiting(call, 'outm', ['销售待审核', '销售待结算']),
  erphomeIndTotal: (_params, call) => waiting(call, 'inm', ['入库待审核', '入库待结算']),
  erphomeQuotationxTotal: () => nothing('询价待处理'),
  erphomePayoutmTotal: () => nothing('其他收入待审核', '其他支出待审核'),
  erphomeStockcheckmTotal: (_params, { world, session }) => [
    ...nothing('盘点待审核', '成本盈亏待审核'),
    {
      model: '缺货预警',
      num: world.stock.filter(({ comno, salesqty }) => comno === session.comno && !salesqty).length,
    },
  ],
  shareCustomerTotalApi: (_params, { world }) => [
    { model: '微客待审核', num: world.customers.filter(({ isblacklist }) => Number(isblacklist) === 2).length },
  ],
  erphomeAuthorityTotal: () => nothing('会员到期'),
  entermPage: none,
  entermPage1: none,
  pickmPage: none,
  amountAndCustomer(_params, { world, session }) {
    const sold = world.outm.filter(
      ({ comno, approval, docdate }) => comno === session.comno && approval > 0 && docdate.startsWith(today()),
    )
    const settled = sold.filter(({ approval, isarrear }) => approval === 2 && Number(isarrear) !== 1)
    return {
      receiptAmount: settled.reduce((sum, bill) => sum + Number(bill.receivableamount), 0),
      saleBillQty: sold.length,
    }
  },
}
