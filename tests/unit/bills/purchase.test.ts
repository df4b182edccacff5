import { expect, it } from 'vitest'
import { billSettings } from '@/bills/line/line'
import { purchaseLine, purchaseTotal, withCosts } from '@/bills/line/purchase'
import type { Line, LineField } from '@/records/goods'
import { storage } from '@/runtime/storage'

const band = {
  startpricerange: 100,
  endpricerange: 200,
  pricerate: 1.5,
  transferpricerate: 1.1,
  tradepricerate: 1.3,
  refprice3rate: 0,
}
const kind = purchaseLine(() => [band])

function type(line: Line, ...entries: [field: LineField, value: unknown][]) {
  for (const [field, value] of entries) {
    Object.assign(line, { [field]: value })
    kind.changed(line, field, billSettings())
  }
  return line
}
const line = (): Line => ({ itemcode: 'A1', unittotalqty: 1, mateqty: 1, qty: 1, incost: 10, price: 12 })

it('marks up by the price of the chosen unit, and prices the base unit', () => {
  expect(type(line(), ['mateqty', 12], ['unittotalqty', 2], ['nowincostamount2', '120'])).toMatchObject({
    qty: 24,
    incost: 10,
    incostamount2: 240,
    price: 15,
    nowprice: 180,
    transferprice: 11,
    tradeprice: 13,
    refprice3: 10,
  })
})

it('leaves the sale price alone outside every band', () => {
  expect(type(line(), ['nowincostamount2', '90'])).toMatchObject({ incost: 90, price: 12 })
})

it('converts units back and forth without loss', () => {
  for (const mate of [3, 7, 12, 144]) {
    const there = type(line(), ['mateqty', mate], ['nowprice', String(mate * 0.35)])
    expect(type(there, ['mateqty', 1])).toMatchObject({ price: 0.35, nowprice: 0.35, qty: 1, incost: 10 })
  }
})

it('sums what the goods cost', () => {
  expect(
    purchaseTotal([
      { itemcode: 'A1', qty: 3, incost: 0.1 },
      { itemcode: 'B2', qty: '2', incost: '5.05' },
    ]),
  ).toBe('10.40')
})

it.each([
  [
    'by value',
    '0',
    '10',
    [
      [10, 3],
      [5, 4],
    ],
    [12, 6],
  ],
  [
    'in whole cents',
    '0',
    10,
    [
      [10, 1],
      [10, 1],
      [10, 1],
    ],
    [13.33, 13.33, 13.33],
  ],
  [
    'over nothing',
    '0',
    '10',
    [
      [0, 1],
      [0, 0],
    ],
    [0, 0],
  ],
  ['not at all where the shop books it apart', '1', '10', [[10, 3]], [10]],
] as [string, string, string | number, [number, number][], number[]][])(
  'spreads freight %s',
  (_name, SysOtherFee, freight, goods, costs) => {
    storage.set('systemList', { SysOtherFee })
    const lines = goods.map(([incost, qty], place) => ({ itemcode: String(place), incost, qty }))
    const costed = withCosts(lines, freight, billSettings())
    expect(costed.map(({ costprice }) => costprice)).toEqual(costs)
    // What was paid for the goods stays what it was.
    expect(costed.map(({ costamount }) => costamount)).toEqual(goods.map(([incost, qty]) => incost * qty))
  },
)
