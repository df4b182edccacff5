import { defineDocument } from './document'

/** Goods that are bought from a supplier. */
export const purchase = defineDocument({
  kind: 'inm',
  code: 'P0201',
  number: 'pincode',
  lines: 'indList',
  party: { code: 'suppliercode', name: 'suppliername' },
  operations: { load: 'inmGetVoByFP', list: 'inmPage', save: 'inmSave', update: 'inmUpdate' },
  pages: {
    draft: 'pages/storage/index/index',
    other: 'pages/storage/checkStorage/checkStorage',
    list: 'pages/storage/list/list',
    goods: 'pages/storage/goodsList/goodsList',
  },
  rights: { create: 'sys:3064', list: 'sys:3073', add: 'sys:4694', draft: 'sys:4697', more: 'sys:4712' },
  steps: [
    { name: '审核', right: 'sys:4700', from: 0, to: 1, operation: 'inmCheckBill' },
    { name: '结算', right: 'sys:4706', from: 1, to: 2, operation: 'inmSettleBill' },
    { name: '反审核', right: 'sys:4703', from: 1, to: 0, operation: 'inmunCheckBill' },
    { name: '反结算', right: 'sys:4709', from: 2, to: 1, operation: 'inmunSettleBill' },
  ],
})
