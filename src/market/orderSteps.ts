import { $u } from '@/api'
import { makePhoneCall } from '@/common/tool'
import { askAct } from '@/components/askAct'
import { isIn, type Life, type Step } from '@/lists/steps'
import type { MarketOrder } from '@/records/buying'
import { openPage } from '@/runtime/pages'
import { cancelAnOrder } from './cancelAnOrder'

/** "1" is the buyer, "2" the seller. */
export type Side = '1' | '2'

const moving = (name: string, from: number[], status: number, more: Partial<Step<MarketOrder>> = {}) => ({
  name,
  fits: isIn<MarketOrder>('status', ...from),
  operation: 'shopapiuserOmsOrderUpdateOrder' as const,
  sends: ({ id: orderId }: MarketOrder) => ({ orderId, status }),
  changes: 'marketOrder' as const,
  ...more,
})

const calling = (name: string, phone: 'sellerPhone' | 'buyerPhone'): Step<MarketOrder> => ({
  name,
  next: (order) => void makePhoneCall(order[phone]),
})

/** The steps of an order for both sides. Those with `only` are missing in the list, or on the page of the order. */
const steps: readonly (Step<MarketOrder> & { side: Side; only?: 'list' | 'page' })[] = [
  { side: '1', only: 'list', ...calling('联系卖家', 'sellerPhone') },
  { side: '1', ...moving('取消订单', [0, 1, 2], 4, { way: 'end', confirms: cancelAnOrder }) },
  { side: '1', ...moving('退货', [3], 4, { way: 'end', confirms: cancelAnOrder }) },
  { side: '1', ...moving('确认支付', [0], 1, { confirms: () => '是否确认已向卖家付款？' }) },
  { side: '1', ...moving('确认收货', [2], 3, { confirms: () => '是否确认已收到全部商品？' }) },
  { side: '2', only: 'list', ...calling('联系买家', 'buyerPhone') },
  {
    side: '2',
    only: 'page',
    ...moving('取消订单', [0, 1], 4, { way: 'end', confirms: () => askAct('是否要取消订单') }),
  },
  {
    side: '2',
    name: '去发货',
    fits: isIn('status', 1),
    next: ({ id }) => void openPage('pages/order/shipments', { id }),
  },
]
export const stepsOf = (side: Side, where: 'list' | 'page'): readonly Step<MarketOrder>[] =>
  steps.filter((step) => step.side === side && (step.only ?? where) === where)

export const readOrder = async ({ id: orderId }: Pick<MarketOrder, 'id'>, isSubject?: boolean) =>
  (await $u.run('shopapiuserOmsOrderGetOrderDetail', { orderId }, { isSubject }))?.data ?? undefined
export const orderLife: Pick<Life<MarketOrder>, 'read' | 'state'> = {
  state: 'status',
  read: (order) => readOrder(order),
}
