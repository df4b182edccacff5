import { defineDocument } from '@/bills/documents/document'
import { numbered } from '@/bills/line/line'
import { checkPrices } from '../checkPrices'
import { prices } from '../line/price'
import { checkedStates } from '../states'
import { plain, someGoods } from './stored'

/** Changes the prices of goods. */
export const priceAdjustment = defineDocument({
  kind: 'priceadjustm',
  code: 'P0605',
  number: 'ppriceadjustcode',
  lines: 'priceadjustdList',
  operations: {
    load: 'priceadjustm',
    list: 'priceadjustmPage',
    save: 'priceadjustmSave',
    update: 'priceadjustmUpdate',
  },
  pages: {
    draft: 'pages/capacity/adjustPrice/adjustPrice',
    other: 'pages/capacity/adjustPrice/details/details',
    list: 'pages/capacity/adjustPrice/list/list',
    goods: 'pages/capacity/adjustPrice/goodsList/goodsList',
  },
  rights: { create: 'sys:3085', list: 'sys:4781', add: 'sys:4778', scan: 'sys:4778', draft: 'sys:4784' },
  states: checkedStates,
  steps: [
    {
      name: '审核',
      right: 'sys:4787',
      from: 0,
      to: 1,
      prepares: (bill) => checkPrices(priceAdjustment, prices, bill),
      operation: 'priceAjustmentAudit',
      sends: ({ ppriceadjustcode, remarks }) => ({ ppriceadjustcode, remarks }),
      on: 'pages/capacity/adjustPrice/check/check',
    },
  ],
  missing: someGoods,
  toSave: (bill, lines) => ({ ...plain(bill), priceadjustdList: numbered(lines) }),
})
