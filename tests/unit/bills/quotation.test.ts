import { expect, it } from 'vitest'
import { billSettings, lineRefusal } from '@/bills/line/line'
import { quotationLine, quotationPick } from '@/bills/line/quotation'
import { salesTotals } from '@/bills/line/sales'
import type { Line, LineField } from '@/records/goods'

const offered = (...typed: [LineField, unknown][]) => {
  const line: Line = { itemcode: 'A1', unittotalqty: 3, qty: 3, price: 10, falseprice: 10 }
  for (const [field, value] of typed) {
    Object.assign(line, { [field]: value })
    quotationLine.changed(line, field, billSettings())
  }
  return line
}

it.each<[string, [LineField, unknown][], Partial<Line>]>([
  ['a discount lowers the amount, not the prices', [['discountrate', 20]], { price: 10, falseprice: 10, amount: 24 }],
  ['the price on paper follows the price', [['price', '12.5']], { falseprice: '12.5', amount: 37.5 }],
  [
    'but not the other way round',
    [
      ['price', 12.5],
      ['falseprice', 11],
    ],
    { price: 12.5, falseprice: 11, amount: 37.5 },
  ],
  ['a quantity is counted as it is typed', [['unittotalqty', '4']], { qty: 4, amount: 40 }],
])('%s', (_name, typed, line) => expect(offered(...typed)).toMatchObject(line))

it('adds up what is before and after discounts', () => {
  const lines = [offered(['discountrate', 20]), offered(['unittotalqty', 2])]
  expect(salesTotals(lines)).toEqual({
    totalsumamount: 50,
    totalpriceamount: 44,
    totaldiscountamount: 6,
    receivableamount: '44.00',
  })
})

it.each<[string, [LineField, unknown][]]>([
  ['数量不能为负数', [['unittotalqty', -2]]],
  ['折扣率只能在0到100之间', [['discountrate', 120]]],
  ['销售价不能小于0', [['price', -5]]],
])('offers nobody money for taking goods: %s', (refusal, typed) =>
  expect(lineRefusal(quotationLine, offered(...typed), billSettings())).toBe(refusal),
)

it('offers pieces of goods that are kept in boxes, since they have the price of a piece', async () => {
  const boxed = { itemcode: 'A1', price: 22, unit: '箱', lotunitcode: 'U1', mateqty: 12 }
  const units = async () => [
    { currentunit: '箱', mateqty: 12 },
    { currentunit: '瓶', mateqty: 1 },
  ]
  expect(await quotationPick.start(boxed, { units } as never)).toMatchObject({ unit: '瓶', qty: 1, amount: 22 })
})

it('picks goods without a price only once they have one', async () => {
  const line = await quotationPick.start({ itemcode: 'A1' }, {} as never)
  expect(quotationPick.refusal(line!, billSettings())).toBe('销售价不能为空')
})
