import type { AccountName } from '../accounts.ts'
import type { Params } from '../rows.ts'

type Choices = Record<string, string>
/** Without choices it is a number. */
type Parameter = [paramName: string, paramValue: string, shortDesc: string, remarks: string, choices?: Choices]

const onOff = { 0: '否', 1: '是' }
/** Terms with what goes with them, as one text each. */
const billed = (name: string, detail: string, terms: Choices): Choices => ({
  '': '按单据',
  ...Object.fromEntries(
    Object.entries(terms).map(([term, value]) => [JSON.stringify({ [name]: term, [detail]: value }), term]),
  ),
})
/** What the firm can set, as its settings page groups it. */
const groups: Record<string, Parameter[]> = {
  基本: [
    ['SysPriceDecimalPlaces', '2', '价格小数位', '单价保留的小数位数'],
    ['SysCarSourceDefault', '1', '车架号识别', '库存查询识别车架号的方式', { 1: '识别品牌', 2: '选择车型' }],
    ['isWatermark', '0', '照片水印', '施工照片带上车牌、时间和门店', onOff],
    ['remindKinds', '出库,入库', '单据提醒', '开单后提醒同事审核的单据', { 出库: '出库', 入库: '入库', 盘点: '盘点' }],
  ],
  销售: [
    ['negativeOutQty', '1', '出库数量不能为负数', '', onOff],
    ['SysOutmCommodityOrientation', '0', '出库商品按库存查询', '', onOff],
    ['SysfalsepriceEQprice', '0', '开单价不随售价变动', '', onOff],
    [
      'userOutmPaymentMethod',
      '',
      '审核时的支付方式',
      '调拨单审核时使用',
      billed('acctype', 'isarrear', { 现金: '0', 月结: '1' }),
    ],
    [
      'userOutmInvoice',
      '',
      '审核时的发票',
      '单据审核时使用',
      billed('invoicetype', 'taxrate', { 收据: '1.00', 增值税专用发票: '13.00' }),
    ],
    ['customernameRepetition', '0', '客户名称可以重复', '', onOff],
    ['addCustomermArrearLimit', '5000', '新客户欠款额度', '新增客户时默认的欠款额度'],
    ['commissionParam', '1', '提成方案', '绩效报表按所选方案计算', { 1: '方案一', 2: '方案二' }],
  ],
  采购: [
    ['SysOtherFee', '0', '运费', '入库单的运费是否计入成本', { 0: '按成本分摊', 1: '不分摊' }],
    ['SysInBillCostPriceCanZero', '0', '成本价不能为0', '', onOff],
  ],
  仓储: [
    ['isZeroStock', '1', '显示零库存', '', onOff],
    ['SysWmsScan', '1', '扫码收货', '每扫一次计一件，或扫码后输入数量', { 0: '逐件计数', 1: '输入数量' }],
    ['SysPickNeedBin', '1', '拣货扫仓位', '拣货时先扫仓位再扫商品', { 0: '需要', 1: '不需要' }],
  ],
  个人: [
    ['userInmCommodityOrientation', '1', '外采商品来源', '添加外采商品时的列表', { 0: '全部商品', 1: '有库存记录' }],
    ['fixCashier', '0', '由收银员收款', '结算应收时不出收款码', onOff],
  ],
}
/** Each user has values of his own in this one. */
export const ownGroup = Object.keys(groups).indexOf('个人') + 1
const severalAtOnce = ['remindKinds']
const kindOf = (name: string, choices?: Choices) =>
  severalAtOnce.includes(name) ? 'checkbox' : choices ? 'radio' : 'inputNumber'

export const parameterGroups = Object.keys(groups).map((name) => ({ name }))
export const newParameters = (): Params[] =>
  Object.values(groups).flatMap((parameters, place) =>
    parameters.map(([paramName, paramValue, shortDesc, remarks, choices]) => ({
      groupId: place + 1,
      paramName,
      paramValue,
      shortDesc,
      remarks,
      defaultValue: severalAtOnce.includes(paramName) ? Object.keys(choices ?? {}).join(',') : paramValue,
      fieldValue: {
        type: kindOf(paramName, choices),
        options: Object.entries(choices ?? {}).map(([value, name]) => ({ name, value })),
      },
    })),
  )

/** What a role shows, and how far its discounts go. */
const everything = {
  seeCost: '1',
  phone: '1',
  inquireDocument: '1',
  vehsales: '1',
  inAndOut: '1',
  outmDiscount: '-1',
  sellBelowCost: '0',
  accessories: '-1',
  singleMonth: '-1',
}
const salesman = {
  seeCost: '0',
  phone: '0',
  inquireDocument: '0',
  vehsales: '1',
  inAndOut: '0',
  outmDiscount: '20',
  sellBelowCost: '100',
  accessories: '50',
  singleMonth: '500',
}
export const roles: Record<AccountName, typeof everything> = {
  admin: everything,
  manager: { ...everything, outmDiscount: '50', sellBelowCost: '90', accessories: '500', singleMonth: '5000' },
  salesman,
  buyer: { ...everything, inquireDocument: '0' },
  cashier: { ...everything, seeCost: '0', inAndOut: '0' },
  accountant: everything,
  storeman: { ...salesman, inquireDocument: '1', inAndOut: '1' },
  foreman: { ...everything, seeCost: '0' },
  // Neither trades with the firm itself.
  seller: salesman,
  person: salesman,
}
