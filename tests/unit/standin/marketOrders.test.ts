import { expect, test } from 'vitest'
import type { AccountName } from '../../../standin/accounts.ts'
import { openLine } from './server.ts'

const buyer = openLine()
/** Another phone at the same backend. */
async function as(account: AccountName) {
  const line = openLine(buyer.host)
  await line.signIn(account)
  return line
}
const goodsOf = async (line: typeof buyer, cid: string) => {
  const { data } = await line.ask('itemClassifyPage', { current: 1, size: 100 })
  return data.records.find((item: { cid: string; salesQty: number }) => item.cid === cid && item.salesQty > 3)
}
async function orderOne(line: typeof buyer) {
  const { id: itemId } = await goodsOf(line, '9002')
  const { data } = await line.ask('shopapiuserOmsOrderRecount', [{ itemId, qty: 2 }])
  const order = {
    ...{ itemList: data.orderRecountDTOS, totalAmount: data.totalAmount, orderAddress: data.userAddress },
    ...{ status: '1', type: '1', payType: 2, createType: '0' },
  }
  return { order, itemId }
}
const latest = async (line: typeof buyer, type: 1 | 2) =>
  (await line.ask('shopapiuserOmsOrderPage', { count: 1, size: 1, status: -1, type })).data.records[0]

test('an order has its price from the goods, and each side takes its own steps', async () => {
  await buyer.signIn('person')
  const seller = await as('seller')
  const stranger = await as('admin')
  const { order, itemId } = await orderOne(buyer)
  const [line] = order.itemList
  const cheaper = { ...order, itemList: [{ ...line, price: 0.01 }], totalAmount: 0.02 }
  expect((await buyer.ask('shopapiuserOmsOrderCreateOrder', cheaper)).msg).toContain('价格已变动')
  expect((await buyer.ask('shopapiuserOmsOrderCreateOrder', { ...order, status: '0', payType: 1 })).code).not.toBe(0)
  const before = (await buyer.ask('shopapiItemId', { id: itemId })).data.salesQty
  expect((await buyer.ask('shopapiuserOmsOrderCreateOrder', order)).code).toBe(0)
  expect((await buyer.ask('shopapiItemId', { id: itemId })).data.salesQty).toBe(before - 2)

  const { id: orderId, sumAmount } = await latest(buyer, 1)
  expect(sumAmount).toBe(order.totalAmount)
  expect((await latest(seller, 2)).id).toBe(orderId)
  const move = async (line: typeof buyer, status: number) =>
    (await line.ask('shopapiuserOmsOrderUpdateOrder', { orderId, status })).code === 0
  // It has not been sent yet, the seller can't receive it, and nobody else knows it.
  expect(await move(buyer, 3)).toBe(false)
  expect(await move(seller, 3)).toBe(false)
  expect(await move(stranger, 4)).toBe(false)
  expect((await stranger.ask('shopapiuserOmsOrderGetOrderDetail', { orderId })).code).not.toBe(0)
  expect(await move(seller, 4)).toBe(true)
  expect(await move(buyer, 1)).toBe(false)
  expect((await buyer.ask('shopapiItemId', { id: itemId })).data.salesQty).toBe(before)
})

test('nobody buys from himself, or more than there is', async () => {
  const admin = await as('admin')
  const own = await goodsOf(admin, '9001')
  const other = await goodsOf(admin, '9002')
  const save = async (itemId: number, addQty: number) =>
    (await admin.ask('shopapiuserOrderCartSave', { itemId, addQty, remarks: '' })).code
  expect(await save(own.id, 1)).not.toBe(0)
  expect(await save(other.id, other.salesQty + 1)).not.toBe(0)
  expect(await save(other.id, 1.5)).not.toBe(0)
  expect(await save(other.id, 1)).toBe(0)
  const cart = await admin.ask('shopapiuserOrderCartgetCarList')
  expect(cart.data).toMatchObject([{ itemId: other.id, addQty: 1, shopName: '远达汽配' }])
})
