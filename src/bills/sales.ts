import { addQuantity, type BillSettings, type Line, type LineKind, mateOf, money, num, rest, sum, tidy } from './line'

/** Arithmetic of sales bills: every page that changes a line keeps to it. */

export const amountOf = (line: Line) => tidy(num(line.price) * num(line.qty) * rest(line))

const setAmount = (line: Line, amount: number | string) => Object.assign(line, { amount, outpriceamount: amount })

/** What the chosen unit costs follows from the prices of a base unit. */
function setUnitPrices(line: Line) {
  line.nowprice = tidy(num(line.price) * mateOf(line))
  line.nowcostprice = tidy(num(line.costprice) * mateOf(line))
}

/** After a change of quantity or unit. The price of a base unit stays. */
export function setQuantity(line: Line) {
  line.qty = tidy(num(line.unittotalqty) * mateOf(line))
  setUnitPrices(line)
  setAmount(line, money(amountOf(line)))
}

/** The price of a base unit keeps all its decimals: a box at 100 has to stay at 100. */
function setPrice(line: Line, { shop }: BillSettings) {
  line.price = line.nowprice === '' ? '' : num(line.nowprice) / mateOf(line)
  if (shop.SysfalsepriceEQprice !== '1') line.falseprice = line.price && tidy(line.price)
  setAmount(line, amountOf(line))
}

/**
 * The agreed amount decides the price. Nothing can be divided by no goods or by a gift, and an amount that was only
 * erased gives nothing away.
 */
function setPriceByAmount(line: Line) {
  line.outpriceamount = line.amount
  const divisor = num(line.qty) * rest(line)
  if (!divisor) return
  line.price = line.amount === '' ? '' : money(num(line.amount) / divisor)
  line.falseprice = line.price
  line.nowprice = line.price && tidy(num(line.price) * mateOf(line))
}

const discountLimit = ({ role }: BillSettings) =>
  role.outmDiscount && role.outmDiscount !== '-1' ? num(role.outmDiscount) : Number.POSITIVE_INFINITY

function discountRefusal(line: Line, settings: BillSettings) {
  const limit = discountLimit(settings)
  return num(line.discountrate) > limit ? `折扣率大于权限设置的【出库最大折扣率%：${limit}】，请重新输入` : ''
}

function floorRefusal(line: Line, { role }: BillSettings) {
  const share = num(role.sellBelowCost)
  const discounted = tidy(num(line.price) * rest(line))
  const floor = tidy((num(line.costprice) * share) / 100)
  if (discounted >= floor) return ''
  return `超出权限设置的【折后价不能低于最低限价${share}％】（现折后价：${money(discounted)}，允许最低折后价：${money(floor)} ），请重新输入`
}

export const salesLine: LineKind = {
  priceField: 'price',
  rows: [
    { label: '数量', field: 'unittotalqty', kind: 'stepper' },
    { label: '单位', field: 'unit', kind: 'unit' },
    { label: '对应数量', field: 'mateqty', kind: 'figure' },
    { label: '最小单位对应数量', field: 'qty', kind: 'figure' },
    { label: '当前单位销售价', field: 'nowprice', kind: 'input' },
    { label: '销售价', field: 'price', kind: 'figure' },
    { label: '当前单位成本价', field: 'nowcostprice', kind: 'figure', costOnly: true },
    { label: '开单价', field: 'falseprice', kind: 'input' },
    { label: '折扣率', field: 'discountrate', kind: 'input', placeholder: '给客户8折优惠 即输入：20', suffix: '%' },
    { label: '金额', field: 'amount', kind: 'input' },
    { label: '仓库', field: 'location', kind: 'warehouse' },
    { label: '仓位', field: 'bin', kind: 'text' },
  ],
  lowest: ({ positiveOnly }) => (positiveOnly ? 1 : Number.NEGATIVE_INFINITY),
  opened(line) {
    setUnitPrices(line)
    line.falseprice = money(line.falseprice)
    line.amount = money(line.amount)
    // No discount leaves room for the hint.
    line.discountrate = num(line.discountrate) || ''
  },
  changed(line, field, settings) {
    if (field === 'unittotalqty' || field === 'mateqty') setQuantity(line)
    else if (field === 'nowprice') setPrice(line, settings)
    else if (field === 'discountrate') setAmount(line, money(amountOf(line)))
    else if (field === 'amount') setPriceByAmount(line)
  },
  warning: (line, field, settings) => (field === 'discountrate' ? discountRefusal(line, settings) : ''),
  refusal(line, settings) {
    return (
      discountRefusal(line, settings) ||
      floorRefusal(line, settings) ||
      (line.incost === '' ? '成本价不能为空' : '') ||
      (line.price === '' ? '销售价不能为空' : '') ||
      negativeRefusal(line, settings)
    )
  },
}

const negativeRefusal = (line: Line, { positiveOnly }: BillSettings) =>
  positiveOnly && num(line.qty) < 0 ? '数量不能为负数' : ''

/** The same form where goods are picked: a pick of nothing is none. */
export const salesPick: LineKind = {
  ...salesLine,
  rows: salesLine.rows.filter(({ field }) => field !== 'mateqty'),
  refusal(line, settings) {
    return (
      discountRefusal(line, settings) ||
      floorRefusal(line, settings) ||
      negativeRefusal(line, settings) ||
      (num(line.unittotalqty) === 0 ? '数量不能为空或者等于0' : '') ||
      (line.price === '' ? '销售价不能为空' : '')
    )
  },
}

/** The sums of a sales bill; amounts come from the lines. */
export function salesTotals(lines: Line[]) {
  const totalsumamount = sum(lines, (line) => num(line.price) * num(line.qty))
  const totalpriceamount = sum(lines, (line) => num(line.amount))
  return {
    totalsumamount,
    totalpriceamount,
    totaldiscountamount: tidy(totalsumamount - totalpriceamount),
    receivableamount: money(totalpriceamount),
  }
}

export const pieces = (lines: Line[]) => sum(lines, (line) => num(line.qty))

/** Two picks of the same goods become one line, at the first one's price and discount. */
export function mergeSales(line: Line, other: Line): Line {
  const merged = addQuantity(line, other)
  setAmount(merged, amountOf(merged))
  return merged
}

/** Picked lines join those of the same goods that stood on the bill before, and follow below otherwise. */
export function mergeIntoBill(lines: Line[], picked: Line[]) {
  const merged = [...lines]
  for (const line of picked) {
    const place = lines.findIndex(({ itemcode }) => itemcode === line.itemcode)
    const known = merged[place]
    if (known) merged[place] = mergeSales(known, line)
    else merged.push(line)
  }
  return merged
}

/** Every goods on one line, in the order of their first appearance. */
export function foldLines(lines: Line[]) {
  const folded = new Map<string, Line>()
  for (const line of lines) {
    const known = folded.get(line.itemcode)
    folded.set(line.itemcode, known ? mergeSales(known, line) : line)
  }
  return [...folded.values()]
}
