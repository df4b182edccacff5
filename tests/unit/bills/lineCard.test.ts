import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import GoodsLineCard from '@/bills/line/GoodsLineCard.vue'

it.each([
  ['one', 'price', { price: 21.11, qty: 1, amount: 21.11 }, '¥21.11', 'x1/只'],
  ['one that comes back, at a discount', 'price', { price: 21.11, qty: -1, amount: -20 }, '-¥20.00', '¥21.11 x-1/只'],
  ['sold, at a discount', 'price', { price: 21.11, qty: 2, amount: 40 }, '¥40.00', '¥21.11 x2/只'],
  ['taken back', 'price', { price: 21.11, qty: -2, amount: -42.22 }, '-¥42.22', '¥21.11 x-2/只'],
  ['bought', 'incost', { incost: 15.84, qty: 11, amount: 1 }, '¥174.24', '¥15.84 x11/只'],
  [
    'bought by the box, as a backend rounds it',
    'incost',
    { incost: 8.33, qty: 12, mateqty: 12, unittotalqty: 1, nowincostamount2: 100 },
    '¥100.00',
    '¥8.33 x12（1只）',
  ],
  ['at a cost that nobody is told', 'incost', { qty: 2 }, '--', 'x2/只'],
] as const)('a line says first what it comes to: %s', (_what, priceField, line, figure, each) => {
  const card = mount(GoodsLineCard, { props: { line: { itemcode: 'A1', unit: '只', ...line }, priceField } })
  expect(card.get('.price').text()).toBe(figure)
  expect(card.get('.quantity').text().replace(/\s+/g, ' ')).toBe(each)
})
