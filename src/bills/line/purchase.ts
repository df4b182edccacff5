import type { Line } from '@/records/goods'
import { cents, money, num, share, sharpen, sum, tidy } from './figures'
import { countBase, type LineKind, mateOf } from './line'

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
  line.nowincostamount2 = tidy(num(line.incost) * mate)
  line.nowprice = tidy(num(line.price) * mate)
  line.nownotaxcostprice = share(line.notaxcostprice, mate)
}

/** Goods cost what is paid for them. */
function setCosts(line: Line) {
  line.nowcostprice = num(line.nowincostamount2)
  line.costprice = share(line.nowincostamount2, mateOf(line))
  line.incostamount2 = cents(num(line.nowincostamount2) * num(line.unittotalqty))
}

/** After a change of quantity or unit. The prices of a base unit stay. */
export function setPurchaseQuantity(line: Line) {
  countBase(line)
  setUnitPrices(line)
  setCosts(line)
}

/** The band is found by the price of the chosen unit; its rates apply to that of a base unit. */
export function markUp(line: Line, bands: MarkupBand[]) {
  const paid = num(line.nowincostamount2)
  const band = bands.find(
    ({ startpricerange, endpricerange }) => num(startpricerange) <= paid && paid <= num(endpricerange),
  )
  if (!band) return
  const times = (rate: unknown) => tidy(num(line.incost) * (num(rate) || 1))
  line.price = times(band.pricerate)
  line.nowprice = tidy(line.price * mateOf(line))
  line.transferprice = times(band.transferpricerate)
  line.tradeprice = times(band.tradepricerate)
  line.refprice3 = times(band.refprice3rate)
}

/** Lines of an inbound bill, whose shop marks prices up by these bands. */
export const purchaseLine = (bands: () => MarkupBand[]): LineKind => ({
  priceField: 'incost',
  formPriceField: 'price',
  rows: [
    { label: '数量', field: 'unittotalqty', kind: 'stepper' },
    { label: '单位', field: 'unit', kind: 'unit' },
    { label: '最小单位对应数量', field: 'qty', kind: 'count' },
    { label: '当前单位进价', field: 'nowincostamount2', kind: 'price' },
    { label: '进价', field: 'incost', kind: 'price', fixed: true },
    { label: '当前单位销售价', field: 'nowprice', kind: 'price' },
    { label: '销售价', field: 'price', kind: 'price', fixed: true },
    { label: '仓库', field: 'location', kind: 'warehouse' },
    { label: '仓位', field: 'bin', kind: 'bin' },
  ],
  range: () => [1, Number.POSITIVE_INFINITY],
  read(stored) {
    const line = { ...stored, qty: num(stored.qty) }
    const exact = (price: unknown, unitPrice: unknown) =>
      sharpen(
        price,
        [num(unitPrice) / mateOf(line)],
        (one) => !num(unitPrice) || cents(one * mateOf(line)) === cents(num(unitPrice)),
      )
    return { ...line, incost: exact(line.incost, line.nowincostamount2), price: exact(line.price, line.nowprice) }
  },
  changed(line, field) {
    if (field === 'unittotalqty' || field === 'mateqty') setPurchaseQuantity(line)
    else if (field === 'nowprice') line.price = line.nowprice === '' ? '' : share(line.nowprice, mateOf(line))
    else if (field === 'nowincostamount2') {
      line.incost = line.nowincostamount2 === '' ? '' : share(line.nowincostamount2, mateOf(line))
      setCosts(line)
      markUp(line, bands())
    }
  },
  refusal(line, { shop }) {
    if (line.incost === '') return '成本价不能为空'
    if (num(line.incost) === 0 && shop.SysInBillCostPriceCanZero === '1') return '成本价不能为0'
    if (line.price === '') return '销售价不能为空'
    return line.location ? '' : '请选择仓库'
  },
})

export const purchaseTotal = (lines: Line[]) => money(sum(lines, (line) => cents(num(line.qty) * num(line.incost))))
