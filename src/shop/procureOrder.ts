import { $u } from '@/api'
import { num } from '@/common/money'
import type { InvoiceTitle, MallAddress, OrderedGoods } from '@/records/procurement'
import { countOf, totalOf } from './lines'

/** Collected by whoever buys it: such an order needs no address. */
export const pickUp = '到店自提'

interface Given {
  lines: readonly OrderedGoods[]
  way: string
  address?: MallAddress
  invoice?: InvoiceTitle
  isOnline: boolean
  fromCart: boolean
}

/** The order as it is sent. */
export function procureOrder(
  { lines, way, address, invoice, isOnline, fromCart }: Given,
  buyer: { cid?: string | number; comno?: string },
) {
  const item = lines.map((line) => ({
    ...line,
    totalamount: Number((num(line.qty) * num(line.price)).toFixed(4)),
    integraluse: 0,
    channeltype: 1,
    checked: false,
    carId: fromCart ? line.id : 0,
    ...buyer,
  }))
  return {
    carryname: way,
    deliverytype: way === pickUp ? 1 : 0,
    cashiertype: isOnline ? '0' : '1',
    paytype: isOnline ? '在线支付' : '线下付款',
    invoicetype: invoice ? 1 : 0,
    invoiceInfo: invoice ? JSON.stringify(invoice) : '',
    item,
    itemqty: lines.length,
    totalqty: countOf(lines),
    price: totalOf(lines),
    receiverid: address?.id ?? '',
    receivername: address?.name ?? '',
    receiverphone: address?.phone ?? '',
    receiverprovince: address?.province ?? '',
    receivercity: address?.city ?? '',
    receiverregion: address?.county ?? '',
    receiveraddress: address?.address ?? '',
    receiveralias: address?.alias ?? '',
    remark: '',
    sumintegral: 0,
  }
}

export type ProcureOrder = ReturnType<typeof procureOrder>

/**
 * What an order without an answer has made: a fresh one for each seller, and together all that was ordered. None when
 * nothing was stored, nothing at all when that can't be told.
 */
export async function findOrdered({ totalqty, price, item }: ProcureOrder, since: Date, others: ReadonlySet<string>) {
  const reply = await $u.run('procureOrderspage', { count: 1, size: 20, type: 1 })
  if (!reply) return undefined
  const sellers = new Set(item.map(({ companyName, companyComnoName }) => `${companyName}-${companyComnoName}`))
  const count = sellers.size
  // The clock of a phone may be some minutes off.
  const earliest = since.getTime() - 300_000
  const found = []
  for (const order of reply.data?.records ?? []) {
    const isNew = new Date(String(order.createdAt).replace(' ', 'T')).getTime() > earliest
    if (!isNew || Number(order.status) === -1 || others.has(order.code)) continue
    if (sellers.delete(`${order.companyName}-${order.companyComnoName}`)) found.push(order)
  }
  const isWhole =
    !sellers.size &&
    countOf(found.map(({ totalqty }) => ({ qty: totalqty }))) === totalqty &&
    // Each seller rounds for itself.
    Math.abs(totalOf(found.map(({ amount }) => ({ qty: 1, price: amount }))) - price) < (count + 1) / 100
  return isWhole ? found : []
}
