import type { Column } from './forms.ts'

/** The conditions that lists can be filtered by, under their condition codes. */

/** Customers who didn't come for so many days. */
export const comeDays = [30, 60, 90, 180]

interface FilterField {
  field: string
  name: string
  fieldType: 'string' | 'number' | 'date' | 'search' | 'radio'
  fieldValue: null | { type: 'radio'; options: { name: string; value: string | number }[]; initialValue: '' }
  /** Place of the option that is chosen from the start. */
  initialvalue: null
}

const labels: Record<string, string> = {
  acctype: '支付方式',
  accountdate: '记账日期',
  approval: '状态',
  approvername: '审核人',
  attribute1: '规格',
  attribute2: '型号',
  attribute3: '产地',
  attribute4: '品牌',
  attribute5: '分类',
  balanceamount: '是否欠款',
  billcode: '单号',
  bin: '仓位',
  buyername: '采购员',
  cancelis: '商品状态',
  comno: '门店',
  comnocode: '门店',
  customername: '客户名称',
  customertype: '客户类型',
  department: '部门',
  docdate: '单据日期',
  docdates: '单据日期',
  fromlocation: '源仓库',
  groupno: 'OE号',
  handphone: '手机号',
  handphone1: '手机号',
  hasimg: '图片',
  isblacklist: '状态',
  itemcode: '唯一码',
  itemname: '商品名称',
  lastindate: '最近入库',
  lastoutdate: '最近出库',
  linkman: '联系人',
  location: '仓库',
  logdate: '流水日期',
  notComeDay: '未到店',
  operatorcode: '开单人编号',
  operatorname: '开单人',
  pcostlosscode: '盈亏单号',
  pincode: '入库单号',
  pmovestockcode: '移库单号',
  poutcode: '出库单号',
  ppriceadjustcode: '调价单号',
  pquotationcode: '报价单号',
  quotationxcode: '询价单号',
  pstockcheckcode: '盘点单号',
  relasalesman: '业务员',
  salesmanname: '销售员',
  salesqty: '显示0库存',
  shopsale: '商城上架',
  sourcefunction: '单据类型',
  suppliername: '供应商名称',
  suppliertype: '供应商类型',
  tolocation: '目标仓库',
  type: '盈亏类型',
  username: '员工名称',
}

type Choices = readonly (readonly [name: string, value: string | number])[]

const all = ['全部', ''] as const
const choices: Record<string, Choices> = {
  approval: [
    ['草稿', 0],
    ['已审核', 1],
    ['已结算', 2],
    ['作废', -1],
  ],
  cancelis: [['启用', 0], ['停用', 1], all],
  hasimg: [['没有', 0], ['有', 1], all],
  isblacklist: [
    ['已启用', 0],
    ['已停用', 1],
    ['待审核', 2],
  ],
  notComeDay: comeDays.map((days) => [`${days}天`, days]),
  shopsale: [['未上架', 0], ['上架中', 1], all],
  sourcefunction: [
    ['销售出库', 'P0401'],
    ['销售出库退货', 'P0501'],
    ['调拨出库', 'P0405'],
    ['其他收入', 'A0109'],
    ['作废', -1],
  ],
  type: [
    ['盘盈', 1],
    ['盘亏', 2],
  ],
}

const dates = ['accountdate', 'docdate', 'docdates', 'lastindate', 'lastoutdate', 'logdate']
const picked = ['acctype', 'comno']

function condition(field: string, options = choices[field]): FilterField {
  const fieldType = options ? 'radio' : dates.includes(field) ? 'date' : picked.includes(field) ? 'search' : 'string'
  return {
    field,
    name: labels[field] ?? field,
    fieldType,
    fieldValue: options
      ? { type: 'radio', options: options.map(([name, value]) => ({ name, value })), initialValue: '' }
      : null,
    initialvalue: null,
  }
}
const conditions = (fields: string) => fields.split(' ').map((field) => condition(field))
const replace = (rows: FilterField[], field: string, options: Choices) =>
  rows.map((row) => (row.field === field ? condition(field, options) : row))

const goods = 'itemcode itemname groupno attribute5 attribute2 attribute1 attribute4'
const stock = `comno location bin ${goods} lastindate lastoutdate hasimg salesqty`
const taken = `docdate docdates comno ${goods} location bin`

export const filters: Record<string, FilterField[]> = {
  // Master data
  CG010501: conditions('comno customername handphone linkman relasalesman customertype notComeDay isblacklist'),
  CG010601: conditions('comno customername handphone linkman suppliertype isblacklist'),
  CG010701: replace(conditions('comnocode username handphone1 department isblacklist'), 'isblacklist', [
    ['已启用', 0],
    ['已停用', 1],
  ]),
  CQ225201: conditions(`comno ${goods} location bin cancelis hasimg shopsale salesqty`),

  // Stock
  CQ061201: conditions(`comno ${goods} location bin salesqty hasimg shopsale`),
  CP060101: conditions(stock),
  CP060102: conditions(stock),
  QW030101: conditions(`comno ${goods} location bin salesqty`),

  // Lists of documents
  CP040103: conditions('docdate customername poutcode salesmanname operatorname comno acctype approval'),
  CP040106: conditions('docdate customername poutcode itemcode itemname groupno comno acctype approval'),
  CP020102: conditions('docdate suppliername pincode buyername comno acctype approval'),
  CP020104: conditions('docdate suppliername pincode itemcode itemname groupno comno location bin'),
  CQ208801: conditions('docdate suppliername pincode buyername comno acctype approval'),
  CP070202: replace(conditions('docdate customername pquotationcode salesmanname comno acctype approval'), 'approval', [
    ['草稿', 0],
    ['已审核', 1],
    ['已转销售', 2],
    ['作废', -1],
  ]),
  CP060401: conditions('docdate pcostlosscode operatorname approvername comno approval'),
  CP060501: conditions('docdate ppriceadjustcode operatorname approvername comno approval'),
  CP061401: conditions('docdate pstockcheckcode operatorname approvername comno approval'),
  CQ900003: replace(conditions('docdate customername quotationxcode comno acctype approval'), 'approval', [
    ['待报价', 0],
    ['已报价', 1],
    ['已失效', 2],
    ['待发货', 5],
    ['已发货', 6],
  ]),

  // Money
  CQ070101: conditions('docdate accountdate suppliername billcode comno acctype approval'),
  CQ070201: conditions('docdate accountdate customername billcode sourcefunction comno acctype approval'),

  // Statements
  CQ060901: conditions(`docdate pmovestockcode fromlocation tolocation comno ${goods}`),
  CQ061001: conditions(`docdate comno ${goods} location type`),
  CQ061101: conditions(`logdate ${taken.replace('docdate ', '')}`),
  CQ061301: conditions(`${taken} ppriceadjustcode`),
  CQ064101: conditions(`docdate comno ${goods} location type`),
}

const hidden = ['operatorcode']
const columns = (fields: string): (Column & Pick<FilterField, 'fieldType' | 'fieldValue'>)[] =>
  conditions(fields).map(({ field, name, fieldType, fieldValue }) => ({
    columnName: field,
    showName: name,
    showIs: hidden.includes(field) ? 0 : 1,
    fieldType,
    fieldValue,
  }))

const sold = 'docdate comno approval poutcode customername salesmanname operatorname operatorcode'
const bought = 'docdate comno approval pincode suppliername buyername operatorname operatorcode'

/** Conditions that come as columns of a query. */
export const queries = {
  CP060801: columns('docdate comno pmovestockcode operatorname approvername approval'),
  CP040102: columns(`${sold} itemname itemcode balanceamount`),
  CP040107: columns(`${sold} balanceamount`),
  CP020101: columns(bought),
  CP020103: columns(`${bought} itemname itemcode`),
}
