import type { AccountName } from '../accounts.ts'

/** The functions of the app by group: name, page, and the permission codes that belong to it ("sys:" left out). */
type Entry = [name: string, page: string | null, codes?: string]

const groups: Record<string, [list: string, codes: string, ...entries: Entry[]]> = {
  销售: [
    'salesList',
    '5081 5084 5087',
    ['销售出库', 'pages/outbound/index/index', '3040 4565 4568 4571 4574 4577 4580 4583 4586 4589'],
    ['销售退货', 'pages/capacity/outReturn/outReturn', '3043 4592 4595 4598 4601 4604 4607 4610 4613 4616'],
    ['报价', 'pages/capacity/offer/offer', '3046 4625 4628 4631 4643 4646 8028'],
    ['销售历史', 'pages/outbound/list/list', '3049 4649 4652 4655 4658'],
    ['销售退货历史', 'pages/capacity/outReturn/list/list', '3055 4661 4664 4667'],
    ['调拨出库', 'pages/outbound/index/diaobo', '7508 7509 7511 7512 7515'],
    ['调拨出库历史', 'pages/outbound/list/list1', '7507'],
  ],
  订单: [
    'orderList',
    '',
    ['我买的', 'pages/order/order?type=1'],
    ['我卖的', 'pages/order/order?type=2'],
    ['我的仓位', 'pages/order/entrepot'],
    ['询价单', 'pages/capacity/enquiry/enquiry', '4347'],
    ['评价管理', 'pages/capacity/enquiry/estimateList', '4676 4679'],
    ['投诉管理', 'pages/capacity/enquiry/complainList', '4682 4685'],
    ['退单管理', 'pages/capacity/enquiry/salesreturnList', '4688 4691'],
    ['对账记录', 'pages/capacity/enquiry/reconciliation'],
    ['月度报表', 'pages/capacity/enquiry/monthly'],
    ['配件商城', 'pages/mallMenu/mallMenu'],
    ['询价大厅', 'pages/order/askList'],
    ['我询价的', 'pages/order/ask'],
    ['我报价的', 'pages/order/askMy'],
    ['我的上架', 'pages/order/sell'],
    ['商品收藏', 'pages/order/collection'],
    ['浏览历史', 'pages/order/lishi'],
    ['快递管理', 'pages/mallMenu/express'],
    ['账户明细', 'pages/user/recharge/listMall'],
  ],
  采购: [
    'purchaseList',
    '5075 5078',
    ['外采入库', 'pages/storage/index/index', '3064 4694 4697 4700 4703 4706 4709 4712'],
    ['外采退货', 'pages/capacity/return/return', '3067 4715 4718 4721 4724 4727 4730'],
    ['入库历史', 'pages/storage/list/list', '3073 4736 4739 4742'],
    ['入库退货历史', 'pages/capacity/return/list/list', '3076 4745 4751 4754'],
    ['调拨入库', 'pages/storage/list/list1?type=0', '7517 7518 7519 7520 7521'],
    ['调拨入库历史', 'pages/storage/list/list1', '7516'],
  ],
  库存: [
    'inventoryList',
    '5090 5093 7562',
    ['库存浏览', 'pages/inventory/inventory', '4772 5140 7828 7829 7850 7851'],
    ['库存调价', 'pages/capacity/adjustPrice/adjustPrice', '3085 4778 4781 4784 4787'],
    ['移库管理', 'pages/capacity/moveInventory/moveInventory', '3088 4790 4793 4796 4799 4802'],
    ['库存盈亏', 'pages/capacity/profit/profit', '3091 4805 4808 4811 4814'],
    ['库存盘点', 'pages/capacity/checkInventory/checkInventory', '3094 4817 4823 4826 4829'],
    ['结存', 'pages/balance/balance'],
    ['库存移位', 'pages/wmsyiku/wmsyiku'],
    ['EPC查询', 'pages/index/inquireEPC/index/index'],
    ['车型查询', 'pages/models/modelsYh'],
  ],
  财务: [
    'financeList',
    '5096 5099',
    ['收款明细', 'pages/capacity/receiptInquire/receiptInquire', '3112'],
    ['付款明细', 'pages/capacity/paymentInquire/paymentInquire', '3115'],
    ['客户对账', 'pages/collection/collection'],
    ['供应商对账', 'pages/deposit/deposit'],
    ['其他收入', 'pages/capacity/otherIncome/otherIncome', '4991 4994 4997 5003'],
    ['其他支出', 'pages/capacity/otherExpend/otheRexpend', '5006 5009 5012 5015'],
    ['报销', 'pages/capacity/apply/apply', '5018 5021 5024'],
  ],
  报表: [
    'statementList',
    '',
    ['采购报表', 'pages/report/put/index'],
    ['销售报表', 'pages/report/sell/index'],
    ['调价报表', 'pages/statement/adjust/adjust'],
    ['移库报表', 'pages/statement/shifting/shifting'],
    ['盈亏报表', 'pages/statement/profit/profit'],
    ['盘点报表', 'pages/statement/check/check'],
    ['配件流水账', 'pages/statement/running/running'],
    ['营业日报', 'pages/daily/daily'],
    ['绩效报表', 'pages/results/results'],
    ['我的提成', 'wode'],
  ],
  客户关系: [
    'relationList',
    '5117 6665 3202 4147 4171 4213 4225 4251 4269 4311 4365 4383 4500 7274',
    ['客户档案', 'pages/user/customer/customer', '3172 4057 4060 4063 4066 4069 4072 4075'],
    ['供应商', 'pages/user/supplier/supplier', '3175 4078 4081 4084 4087 4090'],
    ['粉丝', null],
    ['回访', 'pages/access/access', '4838 4841 4844'],
  ],
  基础资料: [
    'basicsList',
    '',
    ['员工档案', 'pages/user/staffRecord/staffRecord', '3184 4093 4096 4099 4102 4105 4108 4835'],
    ['商品属性', 'pages/index/goodsAttribute/goodsList/goodsList', '4111 4132 4135'],
    ['标准资料', 'pages/user/standard/standard', '4868 4871 4874 4877 4880 4883 4886 4889 4892'],
    ['商品分类', 'pages/user/classify/classify'],
    ['系统参数', 'pages/user/set/set'],
    ['门店信息', 'pages/user/shopMsg/shopMsg'],
    ['智能助手', 'pages/AI/AI'],
  ],
  WMS: [
    'fixList',
    '7529 7535 7537',
    ['出库任务', 'pages/wmschuku/wmschuku'],
    ['入库任务', 'pages/wmsruku/wmsruku'],
    ['收货管理', 'pages/wmsshouhuo/wmsshouhuo'],
    ['上架管理', 'pages/wmsshangjia/wmsshangjia'],
    ['拣货单', 'pages/wmsjianhuo/wmsjianhuo'],
    ['装箱发货', 'pages/wmszhuangxiang/wmszhuangxiang'],
    ['发货单', 'pages/wmsfahuo/wmsfahuo'],
  ],
  智能云仓: [
    'warehouseList',
    '',
    ['云仓盘点', 'pages/wmspandian/wmspandian'],
    ['云仓盘点历史', 'pages/wmspandian/list'],
    ['云仓调价', 'pages/wmstiaojiao/wmstiaojiao'],
    ['云仓调价历史', 'pages/wmstiaojiao/list'],
    ['补货出库', 'pages/wmsbuhuo/wmsbuhuo'],
    ['补货出库历史', 'pages/wmsbuhuo/list'],
    ['云仓回库', 'pages/wmshuiku/wmshuiku'],
    ['云仓回库历史', 'pages/wmshuiku/list'],
    ['云仓库存', 'pages/wmskucun/wmskucun'],
    ['移库入库', 'pages/wmsyikuruku/wmsyikuruku'],
    ['移库入库历史', 'pages/wmsyikuruku/wmsyikuruku?typeIndex=1'],
    ['收货差异', 'pages/wmsshouhuochayi/wmsshouhuochayi'],
    ['发货差异', 'pages/wmsfahuochayi/wmsfahuochayi'],
  ],
}
/** Rights that belong to the app itself. */
const homeCodes = '6112 6115 4198 6106 4964 4967 6109 4138 4141 4144 4350 5269 4895 3184'

/** What a salesman has of it. */
const salesFunctions = [
  '销售出库',
  '销售历史',
  '报价',
  '库存浏览',
  '客户档案',
  '补货出库',
  '补货出库历史',
  '云仓库存',
  '询价单',
  '评价管理',
  '回访',
]
const salesCodes =
  '5081 5084 5087 3040 3046 3049 3172 4057 4565 4568 4577 4580 4625 4628 4646 4649 4655 4658 6112 6115 6106 4964 4138 4141 6109 5269 7828 4676 4838 4841'

const entries = Object.entries(groups).map(([title, [list, codes, ...rows]], place) => ({
  title,
  list,
  type: place + 1,
  codes,
  entries: rows.map(([name, page, codes = ''], row) => ({
    name,
    type: place + 1,
    appUrl: page?.startsWith('pages/') ? `/${page}` : page,
    icon: '',
    // The app numbers the transfers itself, below 100.
    listId: (place + 1) * 100 + row,
    codes,
  })),
}))

const market = '我买的 我卖的 我的仓位 配件商城 询价大厅 我询价的 我报价的 我的上架 商品收藏 浏览历史 快递管理'.split(
  ' ',
)
const granted: Record<AccountName, { functions?: string[]; codes?: string }> = {
  admin: {},
  salesman: { functions: salesFunctions, codes: salesCodes },
  seller: { functions: market, codes: '6112' },
  person: { functions: [], codes: '' },
}

const mayUse = (account: AccountName, name: string) => granted[account].functions?.includes(name) ?? true
const leaves = (account: AccountName, codes: string) =>
  codes
    .split(' ')
    .filter((code) => code && (granted[account].codes?.split(' ').includes(code) ?? true))
    .map((code) => ({ type: 0, name: code, codebook: `sys:${code}`, children: null }))

/** The functions that a role grants, with the codes below them. */
export const permissionTree = (account: AccountName) => [
  { type: 0, name: '首页', codebook: null, children: leaves(account, homeCodes) },
  ...entries.map(({ title, type, codes, entries }) => ({
    type,
    name: title,
    codebook: null,
    children: [
      ...entries
        .filter(({ name }) => mayUse(account, name))
        .map(({ name, type, codes }) => ({ type, name, codebook: null, children: leaves(account, codes) })),
      ...leaves(account, codes),
    ],
  })),
]

/** The app itself knows where to find the transfers. */
export const menuLists = () =>
  Object.fromEntries(
    entries.map(({ list, entries }) => [
      list,
      entries.filter(({ name }) => !name.startsWith('调拨')).map(({ codes, ...entry }) => entry),
    ]),
  )

const usual = ['销售出库', '销售历史', '外采入库', '入库历史', '库存浏览', '客户档案', '供应商']
export const usualShortcuts = (account: AccountName) =>
  entries
    .flatMap(({ entries }) => entries.map(({ codes, ...entry }) => entry))
    .filter(({ name }) => (account === 'seller' ? market : usual).includes(name))
