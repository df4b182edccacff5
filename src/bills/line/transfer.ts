import { num, share, tidy } from '@/common/figures'
import type { Line } from '@/records/goods'
import { type LineKind, type LineRow, mateOf, worthAtCost } from './line'
import { costRefusal, paidFor, readPurchase, setPurchaseQuantity } from './purchase'
import { discountRefusal, salesLine, salesPick } from './sales'

/** Goods go from shop to shop at cost, unless another price is typed: only users who may see costs see these prices. */
const rows: LineRow[] = [
  { label: '数量', field: 'unittotalqty', kind: 'stepper' },
  { label: '单位', field: 'unit', kind: 'unit' },
  { label: '最小单位对应数量', field: 'qty', kind: 'count' },
  { label: '当前单位销售价', field: 'nowprice', kind: 'price', costOnly: true },
  { label: '调拨价', field: 'price', kind: 'price', fixed: true, costOnly: true },
  { label: '当前单位成本价', field: 'nowcostprice', kind: 'price', costOnly: true },
  { label: '成本价', field: 'costprice', kind: 'price', fixed: true, costOnly: true },
  // A sale price, not a cost.
  { label: '开单价', field: 'falseprice', kind: 'price', priceOnly: true },
  {
    label: '折扣率',
    field: 'discountrate',
    kind: 'percent',
    hint: '给客户8折优惠 即输入：20',
    unit: '%',
    costOnly: true,
  },
  { label: '金额', field: 'amount', kind: 'price', costOnly: true },
  { label: '仓库', field: 'location', kind: 'warehouse' },
  { label: '仓位', field: 'bin', kind: 'bin' },
]

/** Lines of a transfer that goes to another shop. */
export const sentLine: LineKind = {
  ...salesLine,
  least: () => 1,
  rows: rows.map((row) => (row.field === 'amount' ? { ...row, fixed: true } : row)),
  says: (line) => ({
    ...worthAtCost(line, line.price, line.amount),
    ...(num(line.returnqty) && { result: `已退回${num(line.returnqty)}`, look: 'loss' as const }),
  }),
  changed(line, field, settings) {
    salesLine.changed(line, field, settings)
    if (field === 'nowprice') line.falseprice = line.price
    if (field === 'nowcostprice') line.costprice = share(line.nowcostprice, mateOf(line))
  },
}

/** The same where goods are picked. There the amount can be typed, too. */
export const sentPick: LineKind = {
  ...sentLine,
  rows,
  refusal(line, settings) {
    // The user may not see costs: the backend sets the price.
    if (line.price === undefined) return discountRefusal(line, settings)
    return salesPick.refusal(line, settings) || (num(line.price) ? '' : '销售价不能为空')
  },
}

// ---- in the shop that receives them ----

/** The quantity that was sent, in base units. If the bill doesn't say, it is the one on the line. */
const sent = (line: Line) => num(line.sourceoutqty ?? line.qty)
const missing = (line: Line) => tidy(sent(line) - num(line.qty))

/** Lists the goods of which less was received than sent. Empty if there are none. */
export const differences = (lines: Line[] = []) =>
  lines
    .filter(missing)
    .map((line) => `${line.itemname}少收${missing(line)}`)
    .join('，')

/** Lines of a transfer that comes from another shop. */
export const receivedLine: LineKind = {
  priceField: 'incost',
  rows: [
    { label: '商品名称', field: 'itemname', kind: 'text' },
    { label: '数量', field: 'unittotalqty', kind: 'stepper' },
    { label: '单位', field: 'unit', kind: 'unit' },
    { label: '最小单位对应数量', field: 'qty', kind: 'count' },
    { label: '当前单位销售价', field: 'nowprice', kind: 'price', priceOnly: true },
    { label: '销售价', field: 'price', kind: 'price', fixed: true, priceOnly: true },
    { label: '仓库', field: 'location', kind: 'warehouse' },
    { label: '仓位', field: 'bin', kind: 'bin' },
  ],
  says: (line) => ({
    ...worthAtCost(line, line.incost, paidFor(line)),
    ...(missing(line) && { result: `发出${sent(line)}，少收${missing(line)}`, look: 'loss' as const }),
  }),
  least: () => 0,
  mayBeNone: true,
  read: (stored) => ({ ...readPurchase(stored), sourceoutqty: sent(stored) }),
  changed(line, field) {
    if (field === 'nowprice') line.price = line.nowprice === '' ? '' : share(line.nowprice, mateOf(line))
    else {
      // Another unit: the number of pieces stays.
      if (field === 'mateqty' && line.unittotalqty !== '') line.unittotalqty = share(line.qty, mateOf(line))
      setPurchaseQuantity(line)
    }
  },
  refusal(line, settings) {
    const refusal = costRefusal(line, settings) || (line.price === '' ? '销售价不能为空' : '')
    if (refusal) return refusal
    // An erased quantity isn't 0.
    if (line.unittotalqty === '') return '请输入收到的数量'
    return missing(line) < 0 ? `最多可收${sent(line)}` : ''
  },
}
