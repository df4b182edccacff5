import { expect, test } from 'vitest'
import { reactive } from 'vue'
import { pack, unpack } from '@/runtime/pack'

const line = { brand: '博世', location: '一号仓', remarks: null, prices: [{ kind: 1, price: 24.36 }], taxed: false }
const linesWith = (own: (at: number) => object) =>
  Array.from({ length: 500 }, (_, at) => ({
    ...line,
    itemcode: `HC${at}`,
    ...own(at),
    ...(at % 3 && { bin: `A-${at}` }),
  }))
const alike = linesWith(() => ({}))
const varied = linesWith((at) => ({
  itemname: `机油滤清器 ${at}`,
  groupno: `41138-TB${at}`,
  attribute1: `φ66×${at}`,
}))
const typed = (lines: typeof alike) => lines.map((one, at) => (at === 7 ? { ...one, qty: 3, prices: [] } : one))
const sent = varied.map((one, at) => ({ ...one, indexid: at + 1 }))

test.each([
  ['its typed copy', 5, { read: { lines: alike }, typed: { lines: typed(alike) } }],
  [
    'copies that were typed and sent',
    4,
    { read: { lines: varied }, typed: { lines: typed(varied), pictures: [{ path: 'a.jpg' }] }, sent: { lines: sent } },
  ],
])('a long bill with %s is written short, and comes back as it was', (_what, part, copies) => {
  const bill = { customer: { name: '老王修理厂', tags: ['a', 'b'] }, empty: [], ...copies }
  const packed = JSON.stringify(pack(reactive(bill)))
  expect(unpack(JSON.parse(packed))).toEqual(bill)
  expect(packed.length).toBeLessThan(JSON.stringify(bill).length / part)
})
