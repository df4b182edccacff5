import { type LineKind, worthAtCost } from '@/bills/line/line'
import { num } from '@/common/figures'
import { money, roundToCents } from '@/common/money'
import { seesPrice } from '@/common/prices'
import { moveLine } from './move'

/** Lines of received goods, whose bin and selling price can be changed. */
export const receiveLine: LineKind = {
  ...moveLine,
  details: [...moveLine.details!, { label: '云仓价', field: 'prefprice3', kind: 'price' }],
  rows: [
    { label: '数量', field: 'qty', kind: 'count' },
    { label: '云仓价', field: 'prefprice3', kind: 'price', fixed: true },
    { label: '销售价', field: 'price', kind: 'price', priceOnly: true },
    { label: '仓库', field: 'tolocation', kind: 'text' },
    { label: '仓位', field: 'tobin', kind: 'bin' },
  ],
  says: (line) => ({
    ...worthAtCost(line, line.costprice, roundToCents(num(line.qty) * num(line.costprice))),
    note: `${seesPrice('price') ? `销售价 ${money(line.price)}　` : ''}${line.tolocation || '--'} ${line.tobin || ''}`,
  }),
  changed: () => {},
  scans: undefined,
  refusal: ({ price }) => (price === '' && '销售价不能为空') || (num(price) < 0 && '销售价不能小于0！') || '',
}
