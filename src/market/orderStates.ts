import { type State, stateOf } from '@/lists/states'
import type { MarketOrder } from '@/records/buying'

/** Tabs of orders, by their state. */
export const orderTabs = [
  { name: '全部', value: -1 },
  { name: '待付款', value: 0 },
  { name: '待发货', value: 1 },
  { name: '待收货', value: 2 },
  { name: '已收货', value: 3 },
  { name: '退款', value: 4 },
]
export const orderStates: readonly State[] = [
  { name: '待付款', value: 0 },
  { name: '待发货', value: 1 },
  { name: '待收货', value: 2 },
  { name: '已收货', value: 3 },
  { name: '已取消', value: 4 },
]
/** The names of the states on the page of an order. */
const longNames = ['等待付款', '等待发货', '待收货', '订单已完成', '交易关闭']
export const orderState = ({ status }: MarketOrder) => stateOf(status, orderStates)
export const detailState = ({ status }: MarketOrder): State => ({ name: longNames[Number(status)] ?? String(status) })
