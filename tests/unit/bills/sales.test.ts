import { beforeEach, describe, expect, it } from 'vitest'
import { billSettings, type Line, num } from '@/bills/line'
import { foldLines, mergeIntoBill, salesLine, salesPick, salesTotals } from '@/bills/sales'
import { storage } from '@/runtime/storage'

const filter = (changes: Line = {}): Line => ({
  itemcode: 'A1',
  unittotalqty: 1,
  mateqty: 1,
  qty: 1,
  price: 10,
  nowprice: 10,
  costprice: 6,
  incost: 6,
  falseprice: 10,
  discountrate: '',
  amount: '10.00',
  ...changes,
})

/** Types values into the fields of a line, one after the other. */
function type(line: Line, ...entries: [field: string, value: unknown][]) {
  for (const [field, value] of entries) {
    line[field] = value
    salesLine.changed(line, field, billSettings())
  }
  return line
}

beforeEach(() => {
  storage.set('userItem', { usertype: '1' })
  storage.set('systemList', {})
  storage.set('userOtherRoleDTO', { sellBelowCost: '0', outmDiscount: '-1' })
})

describe('a sales line', () => {
  it.each([
    [
      'a box of twelve keeps the price of a piece',
      [
        ['unittotalqty', 2],
        ['mateqty', 12],
      ],
      { qty: 24, price: 10, nowprice: 120, amount: '240.00' },
    ],
    [
      'the price of a box decides that of a piece',
      [
        ['mateqty', 12],
        ['nowprice', '96'],
      ],
      { price: 8, falseprice: 8, amount: 96 },
    ],
    [
      'the price of a box comes through a division and a change of quantity',
      [
        ['mateqty', 12],
        ['nowprice', '100'],
        ['unittotalqty', 2],
      ],
      { nowprice: 100, falseprice: 8.33333333, amount: '200.00' },
    ],
    [
      '20 percent off',
      [
        ['unittotalqty', 3],
        ['discountrate', '20'],
      ],
      { price: 10, amount: '24.00', outpriceamount: '24.00' },
    ],
    [
      'an agreed amount decides the price',
      [
        ['unittotalqty', 4],
        ['discountrate', '20'],
        ['amount', '16'],
      ],
      { price: '5.00', falseprice: '5.00', nowprice: 5, amount: '16' },
    ],
    [
      'an amount for no goods leaves the price',
      [
        ['unittotalqty', 0],
        ['amount', '16'],
      ],
      { price: 10, amount: '16' },
    ],
    ['an erased amount leaves no price to sell at', [['amount', '']], { price: '', nowprice: '' }],
    [
      'an amount for a gift leaves the price',
      [
        ['discountrate', '100'],
        ['amount', '16'],
      ],
      { price: 10 },
    ],
  ] as [string, [string, unknown][], Line][])('%s', (_name, entries, expected) => {
    expect(type(filter(), ...entries)).toMatchObject(expected)
  })

  it('keeps its billing price where the shop says so', () => {
    storage.set('systemList', { SysfalsepriceEQprice: '1' })
    expect(type(filter(), ['nowprice', '8'])).toMatchObject({ price: 8, falseprice: 10 })
  })

  it('knows a limit of nothing from no limit', () => {
    storage.set('userOtherRoleDTO', { outmDiscount: 0 })
    expect(salesLine.refusal(filter({ discountrate: 1 }), billSettings())).toContain('最大折扣率%：0')
    storage.set('userOtherRoleDTO', { outmDiscount: -1 })
    expect(salesLine.refusal(filter({ discountrate: 1 }), billSettings())).toBe('')
  })

  it.each([
    ['too much discount', { discountrate: 31 }, '折扣率大于权限设置的【出库最大折扣率%：30】，请重新输入'],
    [
      'below the floor',
      { discountrate: 25, costprice: 10 },
      '超出权限设置的【折后价不能低于最低限价80％】（现折后价：7.50，允许最低折后价：8.00 ），请重新输入',
    ],
    ['no cost', { incost: '' }, '成本价不能为空'],
    ['no price', { price: '', costprice: 0 }, '销售价不能为空'],
    ['a gift', { price: 0, costprice: 0 }, ''],
    ['less than nothing', { qty: -1 }, '数量不能为负数'],
  ])('%s', (_name, changes, refusal) => {
    storage.set('userOtherRoleDTO', { sellBelowCost: '80', outmDiscount: '30' })
    expect(salesLine.refusal(filter(changes), billSettings())).toBe(refusal)
  })

  it('may be a correction where the shop allows it, but a pick of nothing is none', () => {
    storage.set('systemList', { negativeOutQty: '0' })
    expect(salesLine.refusal(filter({ qty: -1 }), billSettings())).toBe('')
    expect(salesPick.refusal(filter({ unittotalqty: 0 }), billSettings())).toBe('数量不能为空或者等于0')
  })
})

describe('a sales bill', () => {
  it('adds up to what its lines say, whatever is typed', () => {
    const quantities = ['1', '3', '0.1', '7.25', '', 'x']
    const prices = ['0.1', '19.99', '100', '0.07']
    const lines = quantities.flatMap((qty, place) =>
      prices.map((price) => type(filter(), ['nowprice', price], ['unittotalqty', qty], ['discountrate', place * 15])),
    )
    const totals = salesTotals(lines)
    const cents = lines.reduce((sum, line) => sum + Math.round(num(line.amount) * 100), 0)
    expect(Math.round(totals.totalpriceamount * 100)).toBe(cents)
    expect(totals.receivableamount).toBe((cents / 100).toFixed(2))
    expect(totals.totaldiscountamount).toBeCloseTo(totals.totalsumamount - totals.totalpriceamount, 8)
  })

  it('joins picked goods with those on the bill, across units', () => {
    const box = filter({ unittotalqty: 1, mateqty: 12, qty: 12, price: 9 })
    const other = filter({ itemcode: 'B2' })
    const [first, second, third] = mergeIntoBill([filter({ discountrate: 10 })], [box, other])
    expect(first).toMatchObject({ unittotalqty: 13, qty: 13, price: 10, amount: 117 })
    expect(second).toBe(other)
    expect(third).toBeUndefined()
    expect(foldLines([box, other, filter()]).map(({ itemcode, qty }) => [itemcode, qty])).toEqual([
      ['A1', 13],
      ['B2', 1],
    ])
  })
})
