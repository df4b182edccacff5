import { $u } from '@/api'
import { num } from '@/common/figures'
import { cutToCents } from '@/common/money'
import { is } from '@/common/text'
import type { CountedLine, MarketAddress, MarketOrder, MarketOrderLine } from '@/records/buying'
import type { InvoiceTitle } from '@/records/procurement'
import { firstPicture, type Ordered } from '@/shop/lines'
import { ordering } from '@/shop/placeOrder'
import { orderInvoice } from './invoice'

/** Goods of the marketplace as checkouts and orders show them. */
export const orderedGoods = ({
  itemName: name,
  photo: picture,
  price,
  qty,
  ...labels
}: Omit<MarketOrderLine, 'id'>): Ordered => ({
  ...{ name, picture, price, qty },
  tags: [labels.itemPlace, labels.itemCondition, labels.quality],
})

interface Given {
  lines: readonly CountedLine[]
  address: MarketAddress
  invoice?: InvoiceTitle
  total: unknown
  /** The offer that is ordered; without one it is what was chosen in the marketplace. */
  offerId?: string
  fromCart: boolean
}
/** The order as it is sent. There is no online payment yet, so that it waits for nothing but its parcel. */
export const marketOrder = ({ lines, address, invoice, total, offerId, fromCart }: Given) => ({
  isOrderInvoice: invoice ? 1 : 0,
  ...(invoice && { orderInvoice: orderInvoice(invoice) }),
  itemList: lines.map((line) => ({
    ...line,
    banner: firstPicture(line.photo),
    addQty: num(line.addQty),
    checked: false,
  })),
  orderAddress: address,
  status: '1',
  type: offerId ? '0' : '1',
  payType: 2,
  totalAmount: cutToCents(total),
  createType: fromCart ? '1' : '0',
  ...(offerId && { offerId }),
})
type SentOrder = ReturnType<typeof marketOrder>

const goodsIn = (lines: readonly Pick<MarketOrderLine, 'itemName' | 'qty'>[]) =>
  lines.map(({ itemName, qty }) => `${itemName} ${num(qty)}`)

/** What an order without an answer has made: each seller's part of it. */
function findOrdered({ itemList }: SentOrder, newer: readonly MarketOrder[]) {
  const missing = goodsIn(itemList)
  const found = []
  for (const order of newer) {
    const goods = goodsIn(order.itemList ?? [])
    if (is(order.status, 4) || !goods.every((one) => missing.includes(one))) continue
    for (const one of goods) missing.splice(missing.indexOf(one), 1)
    found.push(order)
  }
  return missing.length ? [] : found
}

export const placeOrder = ordering<SentOrder, object, MarketOrder>({
  operation: 'shopapiuserOmsOrderCreateOrder',
  goods: ({ itemList, offerId }) => [offerId, ...itemList.map(({ itemId, qty }) => [itemId, qty].map(String))],
  made: () => [],
  latest: async () => {
    const reply = await $u.run('shopapiuserOmsOrderPage', { count: 1, size: 99, status: -1, type: 1 })
    return reply && (reply.data?.records ?? [])
  },
  numberOf: ({ id }) => String(id),
  find: findOrdered,
})
