import { expect, test } from 'vitest'
import { reactive } from 'vue'
import { pack, unpack } from '@/runtime/pack'

test('a long bill with its typed copy is written short, and comes back as it was', () => {
  const line = { brand: '博世', location: '一号仓', remarks: null, prices: [{ kind: 1, price: 24.36 }], taxed: false }
  const lines = Array.from({ length: 500 }, (_, at) => ({
    ...line,
    itemcode: `HC${at}`,
    itemname: `机油滤清器 ${at}`,
    groupno: `41138-TB${at}`,
    attribute1: `φ66×${at}`,
    ...(at % 3 && { bin: `A-${at}` }),
  }))
  const typed = lines.map((one, at) => (at === 7 ? { ...one, qty: 3, prices: [] } : one))
  const sent = lines.map((one, at) => ({ ...one, indexid: at + 1 }))
  const bill = {
    customer: { name: '老王修理厂', tags: ['a', 'b'] },
    empty: [],
    read: { lines },
    typed: { lines: typed, pictures: [{ path: 'a.jpg' }] },
    sent: { lines: sent },
  }
  const packed = JSON.stringify(pack(reactive(bill)))
  expect(unpack(JSON.parse(packed))).toEqual(bill)
  expect(packed.length).toBeLessThan(JSON.stringify(bill).length / 4)
})
