import { $sys } from '@/common/sys'
import { storage } from '@/runtime/storage'

/**
 * Which functions of the menu lead to a page. It is named by the beginning of its path, and the longest one counts. Pages
 * that nothing here names belong to nobody in particular.
 */
const functions: Record<string, string> = {
  'pages/outbound': '销售出库 销售历史',
  'pages/outbound/index/diaobo': '调拨出库',
  'pages/outbound/goodsList/goodsList1': '调拨出库',
  'pages/outbound/checkStorage/checkStorage1': '调拨出库 调拨出库历史',
  'pages/outbound/list/list1': '调拨出库 调拨出库历史',
  'pages/capacity/outReturn': '销售退货 销售退货历史',
  'pages/capacity/offer': '报价',
  'pages/capacity/enquiry': '询价单 评价管理 投诉管理 退单管理 对账记录 月度报表',
  'pages/capacity/enquiry/purchase': '客户档案',
  'pages/capacity/enquiry/supply': '客户档案',

  'pages/storage': '外采入库 入库历史',
  'pages/storage/index/diaobo': '调拨入库',
  'pages/storage/checkStorage/checkStorage1': '调拨入库 调拨入库历史',
  'pages/storage/list/list1': '调拨入库 调拨入库历史',
  'pages/capacity/return': '外采退货 入库退货历史',

  'pages/inventory': '库存浏览',
  'pages/capacity/adjustPrice': '库存调价',
  'pages/capacity/moveInventory': '移库管理',
  'pages/capacity/profit': '库存盈亏',
  'pages/capacity/checkInventory': '库存盘点',
  'pages/balance': '结存',
  'pages/index/goodsAttribute': '商品属性',

  'pages/capacity/receiptInquire': '收款明细',
  'pages/capacity/paymentInquire': '付款明细',
  'pages/capacity/otherIncome': '其他收入',
  'pages/capacity/otheRexpend': '其他支出',
  'pages/capacity/apply': '报销',
  'pages/collection': '客户对账',
  'pages/deposit': '供应商对账',

  'pages/report': '采购报表 销售报表',
  'pages/report/put': '采购报表',
  'pages/report/sell': '销售报表',
  'pages/statement/adjust': '调价报表',
  'pages/statement/shifting': '移库报表',
  'pages/statement/profit': '盈亏报表',
  'pages/statement/check': '盘点报表',
  'pages/statement/running': '配件流水账',
  'pages/daily': '营业日报',
  'pages/results': '绩效报表',
  'pages/results/staff2': '绩效报表 我的提成',

  'pages/user/customer': '客户档案',
  'pages/user/supplier': '供应商',
  'pages/user/staffRecord': '员工档案',
  'pages/user/standard': '标准资料',
  'pages/user/classify': '商品分类',
  'pages/user/shopMsg': '门店信息',
  'pages/user/set': '系统参数 sys:4895',
  'pages/access': '回访',
  'pages/AI': '智能助手',

  'pages/wmschuku': '出库任务',
  'pages/wmsruku': '入库任务',
  'pages/wmsshouhuo': '收货管理',
  'pages/wmsshangjia': '上架管理',
  'pages/wmsjianhuo': '拣货单',
  'pages/wmszhuangxiang': '装箱发货',
  'pages/wmsfahuo': '发货单',
  'pages/wmsshouhuochayi': '收货差异',
  'pages/wmsfahuochayi': '发货差异',
  'pages/wmsyiku': '库存移位',

  'pages/wmspandian': '云仓盘点 云仓盘点历史',
  'pages/wmstiaojiao': '云仓调价 云仓调价历史',
  'pages/wmsbuhuo': '补货出库 补货出库历史',
  'pages/wmshuiku': '云仓回库 云仓回库历史',
  'pages/wmskucun': '云仓库存',
  'pages/wmsyikuruku': '移库入库 移库入库历史',
}

function functionsFor(path: string): string {
  return functions[path] ?? (path.includes('/') ? functionsFor(path.slice(0, path.lastIndexOf('/'))) : '')
}

/**
 * Whether the user's role has an entry to a page. Whoever has none doesn't get there by a link, either. Until the role is
 * known the backend alone refuses; people of the marketplace have none.
 */
export function hasEntry(path: string) {
  const names = functionsFor(path)
  const granted = storage.get('routerList') ?? (storage.get('mallType') ? [] : undefined)
  if (!names || !granted) return true
  return names
    .split(' ')
    .some((name) => (name.startsWith('sys:') ? $sys(name) : granted.some((entry) => entry.name === name)))
}
