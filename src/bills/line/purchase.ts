import { num, share, sum, tidy } from '@/common/figures'
import { cents, exactPrice, inCents } from '@/common/money'
import { isGiven } from '@/common/text'
import type { Figure, Line, LineField } from '@/records/goods'
import { knowsCost } from '../costs'
import { type BillSettings, backRefusal, countBase, type LineKind, mateOf } from './line'

/** Arithmetic of goods that are bought. */

/** Sale prices follow from the purchase price, by bands of it. */
export interface MarkupBand {
  startpricerange: number
  endpricerange: number
  pricerate: number
  transferpricerate: number
  tradepricerate: number
  refprice3rate: number
}

/** What the chosen unit costs follows from the prices of a base unit. */
function setUnitPrices(line: Line) {
  const mate = mateOf(line)
  line.nowincostamount2 = line.incost === '' ? '' : tidy(num(line.incost) * mate)
  line.nowprice = tidy(num(line.price) * mate)
  line.nownotaxcostprice = share(line.notaxcostprice, mate)
}

const setPaid = (line: Line) => {
  line.incostamount2 = cents(num(line.nowincostamount2) * num(line.unittotalqty))
}
/** Goods cost what is paid for them. */
function setCosts(line: Line) {
  line.nowcostprice = num(line.nowincostamount2)
  line.costprice = share(line.nowincostamount2, mateOf(line))
  setPaid(line)
}

/** After a change of quantity or unit. The prices of a base unit stay. */
export function setPurchaseQuantity(line: Line) {
  countBase(line)
  if (!knowsCost(line)) {
    line.nowprice = tidy(num(line.price) * mateOf(line))
    return
  }
  setUnitPrices(line)
  setCosts(line)
}

/**
 * The band is found by the price of the chosen unit; its rates apply to that of a base unit. A price outside of every
 * band leaves the sale prices as they were, whatever was typed, or confirmed, before it was corrected.
 */
function markUp(line: Line, bands: MarkupBand[]) {
  const { price, transferprice, tradeprice, refprice3 } = line.unmarked ?? line
  const unmarked = { price, transferprice, tradeprice, refprice3 }
  const paid = num(line.nowincostamount2)
  const band = bands.find(
    ({ startpricerange, endpricerange }) => num(startpricerange) <= paid && paid <= num(endpricerange),
  )
  const times = (rate: unknown) => tidy(num(line.incost) * (num(rate) || 1))
  // What was a gift isn't one for customers.
  if (band && paid)
    Object.assign(line, {
      price: times(band.pricerate),
      transferprice: times(band.transferpricerate),
      tradeprice: times(band.tradepricerate),
      refprice3: times(band.refprice3rate),
      unmarked,
    })
  else Object.assign(line, { ...unmarked, unmarked: undefined })
  line.nowprice = isGiven(line.price) ? tidy(num(line.price) * mateOf(line)) : line.price
}

/** What a shop marks goods up by, once it is known. */
type Bands = () => MarkupBand[]

function change(line: Line, field: LineField, bands: Bands, isStep = false) {
  const mate = mateOf(line)
  if (isStep) {
    // One piece more or less changes no cost that was typed.
    countBase(line)
    setPaid(line)
  } else if (field === 'unittotalqty' || field === 'mateqty') setPurchaseQuantity(line)
  else if (field === 'nowprice') {
    line.price = line.nowprice === '' ? '' : share(line.nowprice, mate)
    if (line.unmarked) line.unmarked = { ...line.unmarked, price: line.price }
  } else if (field === 'nowcostprice') line.costprice = share(line.nowcostprice, mate)
  else if (field === 'nowincostamount2') {
    line.incost = line.nowincostamount2 === '' ? '' : share(line.nowincostamount2, mate)
    setCosts(line)
    markUp(line, bands())
  }
}

/** A price of a base unit to all its decimals: what the chosen unit costs still tells them, and what all of it does. */
function exact(line: Line, price: Figure, unitPrice: Figure, amount?: Figure) {
  const comesTo = (all: Figure, count: number) => (one: number) => !num(all) || cents(one * count) === cents(num(all))
  const others = [num(unitPrice) / mateOf(line)]
  const fitting = exactPrice(price, others, comesTo(unitPrice, mateOf(line)))
  return exactPrice(fitting, others, comesTo(amount, num(line.qty)))
}
export const readPurchase = (line: Line): Line => ({
  ...line,
  qty: num(line.qty),
  ...(knowsCost(line) && { incost: exact(line, line.incost, line.nowincostamount2, line.costamount) }),
  price: exact(line, line.price, line.nowprice),
})

/** Goods cost something, unless the shop lets gifts in. The backend knows what where it isn't told here. */
export function costRefusal({ incost }: Line, { shop }: BillSettings) {
  if (incost === '') return '成本价不能为空'
  const isGift = incost !== undefined && num(incost) === 0
  return isGift && shop.SysInBillCostPriceCanZero === '1' ? '成本价不能为0' : ''
}

/** Lines of a purchase, whose shop marks prices up by these bands. */
export const purchaseLine = (bands: Bands): LineKind => ({
  priceField: 'incost',
  formPriceField: 'price',
  rows: [
    { label: '数量', field: 'unittotalqty', kind: 'stepper' },
    { label: '单位', field: 'unit', kind: 'unit' },
    { label: '最小单位对应数量', field: 'qty', kind: 'count' },
    { label: '当前单位进价', field: 'nowincostamount2', kind: 'price' },
    { label: '进价', field: 'incost', kind: 'price', fixed: true },
    { label: '当前单位成本单价', field: 'nowcostprice', kind: 'price', costOnly: true },
    { label: '成本价', field: 'costprice', kind: 'price', fixed: true, costOnly: true },
    { label: '当前单位销售价', field: 'nowprice', kind: 'price' },
    { label: '销售价', field: 'price', kind: 'price', fixed: true },
    { label: '仓库', field: 'location', kind: 'warehouse' },
    { label: '仓位', field: 'bin', kind: 'bin' },
  ],
  least: () => 1,
  read: readPurchase,
  changed: (line, field, _settings, typing) => change(line, field, bands, typing?.isStep),
  refusal: (line, settings) => costRefusal(line, settings) || (line.price === '' ? '销售价不能为空' : ''),
})

/** The same form where goods are picked: everything gets its place. */
export function purchasePick(bands: Bands): LineKind {
  const line = purchaseLine(bands)
  return {
    ...line,
    priceField: 'price',
    rows: line.rows.filter(({ costOnly }) => !costOnly),
    refusal: (picked, settings) => line.refusal(picked, settings) || (picked.location ? '' : '请选择仓库'),
  }
}

const costOf = (line: Line) => cents(num(line.qty) * num(line.incost))
export const purchaseTotal = (lines: Line[]) => inCents(sum(lines, costOf))
/** The same of one line, also as it is stored; nothing where it isn't told. */
export const paidFor = (line: Line) => (isGiven(line.incost) ? costOf(readPurchase(line)) : undefined)

/**
 * What the goods cost once they are here. Where the shop wants it so, the freight is spread over them by their value:
 * each line bears whole cents of it, and all of them the whole.
 */
export function withCosts(lines: Line[], freight: Figure, { shop }: BillSettings): Line[] {
  const spreads = shop.SysOtherFee === '0' && lines.every(knowsCost)
  // Goods that cost nothing share it by their number.
  const weigh = sum(lines, costOf) ? costOf : ({ qty }: Line) => num(qty)
  const whole = sum(lines, weigh)
  let [weight, borne] = [0, 0]
  return lines.map((line) => {
    const incost = num(line.incost)
    const before = borne
    weight += weigh(line)
    if (spreads && whole) borne = cents((num(freight) * weight) / whole)
    const part = share(tidy(borne - before), num(line.qty) || 1)
    const costs = { costamount: costOf(line), notaxcostprice: incost, notaxcostamount: costOf(line) }
    return { ...line, ...costs, costprice: tidy(incost + part), ...(spreads && { transferamountd: part }) }
  })
}

const returned = ({ unittotalqty, nowincostamount2 }: Line) => cents(num(unittotalqty) * num(nowincostamount2))

/** Lines of goods that go back to their supplier. Their price is all that can be talked about. */
export const purchaseReturnLine: LineKind = {
  priceField: 'incost',
  formPriceField: 'price',
  goesBack: true,
  rows: [
    { label: '数量', field: 'unittotalqty', kind: 'stepper' },
    { label: '单位', field: 'unit', kind: 'unit' },
    { label: '最小单位对应数量', field: 'qty', kind: 'count' },
    { label: '退货价', field: 'nowincostamount2', kind: 'price', costOnly: true },
    { label: '仓库', field: 'location', kind: 'warehouse' },
    { label: '仓位', field: 'bin', kind: 'bin' },
  ],
  least: () => 1,
  read: readPurchase,
  changed(line, field) {
    countBase(line)
    if (field !== 'nowincostamount2' && !knowsCost(line)) return
    if (field === 'mateqty') line.nowincostamount2 = tidy(num(line.incost) * mateOf(line))
    if (field !== 'unittotalqty') {
      const unitPrice = line.nowincostamount2
      const price = unitPrice === '' ? '' : share(unitPrice, mateOf(line))
      Object.assign(line, { incost: price, costprice: price, notaxcostprice: price })
      Object.assign(line, { nowcostprice: num(unitPrice), nownotaxcostprice: num(unitPrice) })
    }
    line.costamount = cents(num(line.qty) * num(line.costprice))
    line.incostamount2 = returned(line)
  },
  refusal(line) {
    if (knowsCost(line) && num(line.incost) === 0) return '成本价不能为空'
    return line.price === '' ? '销售价不能为空' : backRefusal(line)
  },
}

/** The same form where they are picked. */
export const purchaseReturnPick: LineKind = {
  ...purchaseReturnLine,
  formPriceField: 'incost',
  refusal(line) {
    if (knowsCost(line) && num(line.incost) === 0) return '进价不能为空'
    if (line.price === '') return '销售价不能为空'
    return line.location ? backRefusal(line) : '请选择仓库'
  },
}

/** Less than nothing: the supplier gives it back. */
export const purchaseReturnTotal = (lines: Line[]) => inCents(sum(lines, returned))
