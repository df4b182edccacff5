import { defineDocument } from '@/bills/documents/document'
import { numbered } from '@/bills/line/line'
import { num } from '@/common/figures'
import { checkBooks } from '../counting/checkBooks'
import { countedTwice } from '../line/count'
import { countStates } from '../states'

/** A count of the stock. Its check corrects the books. */
export const stockTake = defineDocument({
  kind: 'stockcheckm',
  code: 'P0614',
  number: 'pstockcheckcode',
  lines: 'stockcheckdList',
  operations: { load: 'stockcheckm', list: 'stockcheckmPage', save: 'stockcheckmSave', update: 'stockcheckmUpdate' },
  pages: {
    draft: 'pages/capacity/checkInventory/checkInventory',
    other: 'pages/capacity/checkInventory/details/details',
    list: 'pages/capacity/checkInventory/list/list',
    goods: 'pages/capacity/checkInventory/goodsList/goodsList',
  },
  rights: { create: 'sys:3094', list: 'sys:4817', add: 'sys:4823', scan: 'sys:4823', draft: 'sys:4826' },
  states: [...countStates, { name: '已审核', value: 1 }],
  steps: [
    {
      name: '审核',
      right: 'sys:4829',
      from: 0,
      to: 2,
      prepares: (bill) => checkBooks(stockTake, bill),
      operation: 'stockCheckAuditApp',
      sends: ({ pstockcheckcode, remarks }) => ({ pstockcheckcode, remarks }),
      on: 'pages/capacity/checkInventory/putCheck/putCheck',
    },
  ],
  // An empty quantity isn't 0: the books would lose the whole stock.
  missing(_bill, lines) {
    const wrong = lines.find(({ actualqty }) => actualqty === '' || num(actualqty) < 0)
    if (wrong) return `请输入${wrong.itemname}的实际数量`
    const twice = countedTwice(lines)
    return twice ? `${twice.itemname}在同一仓位盘了两次，请合并为一行` : ''
  },
  toSave: ({ functioncode, ...bill }, lines) => ({
    ...bill,
    stockcheckdList: numbered(lines).map(({ shelves, ...line }) => line),
  }),
})
