import type { RoutePath } from '@/routes'

interface DocumentKind {
  name: string
  /** The page that shows such a document, and the document's number field, which its query needs. */
  page?: RoutePath
  number?: string
  /** The menu functions that lead to its pages, by the beginning of the path. */
  functions?: Record<string, string>
}

/** All kinds of document, by the `functioncode` of their records. */
export const documents: Partial<Record<string, DocumentKind>> = {
  P0201: {
    name: '采购入库',
    page: 'pages/storage/checkStorage/checkStorage',
    number: 'pincode',
    functions: { 'pages/storage': '外采入库 入库历史' },
  },
  P0202: { name: '订购入库' },
  P0203: { name: '其他入库' },
  P0205: {
    name: '调拨入库',
    page: 'pages/storage/checkStorage/checkStorage1',
    number: 'pincode',
    functions: {
      'pages/storage/index/diaobo': '调拨入库',
      'pages/storage/checkStorage/checkStorage1': '调拨入库 调拨入库历史',
      'pages/storage/list/list1': '调拨入库 调拨入库历史',
    },
  },
  P0207: { name: '厂家换货入库' },
  P0208: { name: '三包入库' },
  P0209: { name: '采购入库' },

  P0301: {
    name: '采购入库退货',
    page: 'pages/capacity/return/close/close',
    number: 'pincode',
    functions: { 'pages/capacity/return': '外采退货 入库退货历史' },
  },
  P0302: { name: '订购入库退货' },
  P0303: { name: '其他入库退货' },
  P0305: { name: '调拨入库退货' },
  P0307: { name: '厂家换货入库退货' },

  P0401: {
    name: '销售出库',
    page: 'pages/outbound/checkStorage/checkStorage',
    number: 'poutcode',
    functions: { 'pages/outbound': '销售出库 销售历史', 'pages/capacity/offer': '报价' },
  },
  P0402: { name: '预留出库' },
  P0403: { name: '其他出库' },
  P0404: { name: '借用出库' },
  P0405: {
    name: '调拨出库',
    page: 'pages/outbound/checkStorage/checkStorage1',
    number: 'poutcode',
    functions: {
      'pages/outbound/index/diaobo': '调拨出库',
      'pages/outbound/goodsList/goodsList1': '调拨出库',
      'pages/outbound/checkStorage/checkStorage1': '调拨出库 调拨出库历史',
      'pages/outbound/list/list1': '调拨出库 调拨出库历史',
    },
  },
  P0406: { name: '领料出库' },
  P0407: { name: '客户换货出库' },
  P0408: { name: '旧货出库' },
  P0409: { name: '精品出库' },
  P0410: { name: '兑换出库' },
  P0411: { name: '销售出库' },

  P0501: {
    name: '销售出库退货',
    page: 'pages/capacity/outReturn/close/close',
    number: 'poutcode',
    functions: { 'pages/capacity/outReturn': '销售退货 销售退货历史' },
  },
  P0502: { name: '预留出库退货' },
  P0503: { name: '其他出库退货' },
  P0504: { name: '借用出库归还' },
  P0505: { name: '调拨出库退货' },
  P0506: { name: '领料出库退货' },
  P0507: { name: '客户换货出库退货' },
  P0508: { name: '旧货出库退货' },
  P0509: { name: '精品出库退货' },

  P0601: { name: '库存浏览' },
  P0602: { name: '库存修改' },
  P0603: { name: '库存盈亏' },
  P0604: {
    name: '成本调整',
    page: 'pages/capacity/profit/details/details',
    number: 'pcostlosscode',
    functions: { 'pages/capacity/profit': '库存盈亏' },
  },
  P0605: {
    name: '价格调整',
    page: 'pages/capacity/adjustPrice/details/details',
    number: 'ppriceadjustcode',
    functions: { 'pages/capacity/adjustPrice': '库存调价' },
  },
  P060502: { name: '云仓调价', functions: { 'pages/wmstiaojiao': '云仓调价 云仓调价历史' } },
  P0606: { name: '库存月结' },
  P0607: { name: '解除月结' },
  P0608: {
    name: '库存移库',
    page: 'pages/capacity/moveInventory/moveInventory',
    number: 'pmovestockcode',
    functions: {
      'pages/capacity/moveInventory': '移库管理',
      'pages/wmsyiku': '库存移位',
      'pages/wmsyikuruku': '移库入库 移库入库历史',
    },
  },
  P060804: {
    name: '云仓移库',
    functions: { 'pages/wmsbuhuo': '补货出库 补货出库历史', 'pages/wmshuiku': '云仓回库 云仓回库历史' },
  },
  P0609: { name: '库存上下限设置' },
  P0610: { name: '组件定义' },
  P0611: { name: '库存拆分' },
  P0612: { name: '库存组装' },
  P0613: { name: '发货管理' },
  P0614: {
    name: '库存盘点',
    page: 'pages/capacity/checkInventory/details/details',
    number: 'pstockcheckcode',
    functions: { 'pages/capacity/checkInventory': '库存盘点' },
  },
  P061402: { name: '云仓盘点', functions: { 'pages/wmspandian': '云仓盘点 云仓盘点历史' } },
  P0615: { name: '库存拆分' },

  M0006: { name: '商城订单' },
  A0108: {
    name: '其他支出',
    page: 'pages/capacity/otheRexpend/details/details',
    number: 'payoutcode',
    functions: { 'pages/capacity/otheRexpend': '其他支出' },
  },
  A0109: {
    name: '其他收入',
    page: 'pages/capacity/otherIncome/details/details',
    number: 'payoutcode',
    functions: { 'pages/capacity/otherIncome': '其他收入' },
  },
}
