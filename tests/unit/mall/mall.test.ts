import { expect, test } from 'vitest'
import { boundsOf, isSoldOut, keepWithin } from '@/mall/bounds'
import { invoiceRows, ofKind, ofOwner } from '@/mall/invoiceRows'
import { groupLines, totalOf } from '@/mall/lines'
import { invoiceTitles } from '@/mall/procurementBooks'
import { procureOrder } from '@/mall/procureOrder'
import { parcelRequest } from '@/mall/trackParcel'
import { warehousesIn } from '@/mall/warehouses'

test.each([
  [{ initialsale: 5, platformQty: 20 }, 4, 5, '最小起订数5'],
  [{ initialsale: '0', platformQty: '3.000' }, 7, 3, '订购数量最大为3'],
  [{ platformQty: 10 }, 0, 1, '最小起订数1'],
  [{ platformQty: 10 }, '2.5', 2.5, undefined],
  [{}, 5000, 5000, undefined],
])('of %o not %s can be ordered, but %s', (goods, wanted, qty, told) => {
  expect(keepWithin(wanted, boundsOf(goods))).toEqual({ qty, told })
})
test('goods of which fewer are there than must be bought can’t be ordered', () => {
  expect(isSoldOut(boundsOf({ initialsale: 5, platformQty: 3 }))).toBe(true)
  expect(isSoldOut(boundsOf({ initialsale: 5 }))).toBe(false)
})

test('a total is cut to the cent, and no cent is lost on the way', () => {
  expect(totalOf([{ qty: 1, price: 1.15 }])).toBe(1.15)
  expect(totalOf([{ qty: 3, price: '19.99' }])).toBe(59.97)
  expect(totalOf([{ qty: 1, price: 10.019 }])).toBe(10.01)
})
test('lines stand by who sells them, in the order of the first', () => {
  const groups = groupLines(['a1', 'a2', 'b1', 'b2', 'a3'], ([seller = '']) => seller)
  expect(groups).toMatchObject([
    { title: 'a', lines: ['a1', 'a2', 'a3'] },
    { title: 'b', lines: ['b1', 'b2'] },
  ])
})

test('a branch comes before the warehouse above it, and what has no name isn’t there', () => {
  const row = {
    companyId: '1',
    companyComno: '2',
    itemClassify: 'a',
    parentCid: '1',
    parentComno: '1',
    parentClassify: 'b',
  }
  const found = warehousesIn([{ ...row, companyComnoName: '分仓', parentComnoName: '总仓' }, row])
  expect(found.map(({ name, companyComno, classify }) => [name, companyComno, classify])).toEqual([
    ['分仓', '2', 'a'],
    ['总仓', '1', 'b'],
  ])
})

test('an order names the lines of the cart that it takes, and no address when it is collected', () => {
  const line = { id: 7, itemname: '机油', procurePrice: 12.5, price: 12.5, qty: 2 }
  const given = { lines: [line], way: '到店自提', isOnline: false, fromCart: true }
  expect(procureOrder(given, { cid: 1, comno: '001' })).toMatchObject({
    deliverytype: 1,
    cashiertype: '1',
    receiveraddress: '',
    price: 25,
    totalqty: 2,
    item: [{ carId: 7, cid: 1, comno: '001', totalamount: 25 }],
  })
  expect(procureOrder({ ...given, fromCart: false }, {}).item[0]?.carId).toBe(0)
})

const title = { ...invoiceTitles.blank(), name: '沈国栋', telephone: '13800138001' }
test('an invoice for value-added tax needs a company and all about its bank', () => {
  const special = { ...title, ...ofKind(1) }
  expect(special.taxType).toBe(1)
  const needed = invoiceRows(special, false).filter(({ needed }) => needed)
  expect(needed.map(({ label }) => label).slice(-4)).toEqual(['注册地址', '注册电话', '开户银行', '银行账号'])
  expect(invoiceRows({ ...title, ...ofOwner(1) }, false).some(({ label }) => label === '开户银行')).toBe(false)
})
test('a person’s title has a phone for a number, and nothing of the company that it was', () => {
  const company = { ...title, taxType: 1 as const, taxPayerIdentifier: '91X', openBank: '工行' }
  const sent = invoiceTitles.sends?.({ ...company, ...ofOwner(0) })
  expect(sent).toMatchObject({ taxPayerIdentifier: '13800138001', openBank: '', telephone: '13800138001' })
  const again = { ...invoiceTitles.reads!({ ...title, ...sent }), telephone: '13900139002' }
  expect(invoiceTitles.sends?.(again)).toMatchObject({ taxPayerIdentifier: '13900139002' })
})

test('questions about parcels are signed as the service wants it', async () => {
  const asked = await parcelRequest('极兔', 'W1', { customer: 'C', key: 'K' })
  expect(asked.param).toBe('{"com":"jtexpress","num":"W1"}')
  // MD5 of the question, the key and the customer.
  const { createHash } = await import('node:crypto')
  expect(asked.sign).toBe(createHash('md5').update(`${asked.param}KC`).digest('hex').toUpperCase())
  expect((await parcelRequest('某某快运', 'W1', { customer: 'C', key: 'K' })).param).toBe('{"com":null,"num":"W1"}')
  expect((await parcelRequest('顺丰速运', 'W1', { customer: 'C', key: 'K' })).param).toContain('"com":"shunfeng"')
})
