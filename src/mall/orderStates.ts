import { is } from '@/common/text'
import type { State } from '@/lists/states'
import type { MallOrder } from '@/records/procurement'

/** The tabs of the order list, with the states that they show, and the name of the state on the page of an order. */
export const orderTabs: readonly { name: string; status?: readonly number[]; detail?: string }[] = [
  { name: '全部' },
  { name: '待付款', status: [0], detail: '等待付款' },
  { name: '待确认', status: [1, 2], detail: '等待确认' },
  { name: '待收货', status: [3, 4], detail: '待收货' },
  { name: '已完成', status: [5], detail: '订单已完成' },
  { name: '已作废', status: [-1], detail: '交易关闭' },
]
const tabOf = ({ status }: Pick<MallOrder, 'status'>) => orderTabs.find((tab) => tab.status?.includes(Number(status)))

/** The state for lists, with the way to pay. */
export function orderState(order: MallOrder): State {
  const { name = String(order.status) } = tabOf(order) ?? {}
  const way = is(order.cashiertype, 1) ? '(线下支付)' : '(线上支付)'
  return { name: is(order.status, -1) ? name : name + way }
}
export const detailState = (order: MallOrder): State => {
  const { detail = String(order.status) } = tabOf(order) ?? {}
  return { name: detail }
}
