import { $u, type Asks, type CallOptions } from '@/api'
import { askAct } from '@/components/askAct'
import type { Life, Step } from '@/lists/steps'
import type { MallOrder } from '@/records/procurement'
import { storage } from '@/runtime/storage'

const inState =
  (...states: number[]) =>
  ({ status }: MallOrder) =>
    states.includes(Number(status))
export const isUnpaid = inState(0)

/** The steps of an order, apart from the payment. */
export const voiding: Step<MallOrder> = {
  name: '作废',
  way: 'end',
  fits: isUnpaid,
  confirms: ({ itemname }) => askAct(`是否要作废订单${itemname}`),
  operation: 'procureOrderscancel',
  sends: ({ code }): Asks<'procureOrderscancel'> => ({ code }),
  done: '作废成功！',
}
const isUnderWay = inState(3, 4)
export const receiving: Step<MallOrder> = {
  name: '全部入库',
  way: 'on',
  // Private buyers have no stock.
  fits: (order) => isUnderWay(order) && !storage.get('mallType'),
  confirms: ({ totalqty }) => `是否确认收到${Number(totalqty)}件商品，并全部入库？`,
  operation: 'procureOrdersdelivery',
  sends: ({ code }): Asks<'procureOrdersdelivery'> => ({ actType: 3, code, isAll: 1 }),
}

export async function readOrder({ code }: Pick<MallOrder, 'code'>, options?: CallOptions) {
  return (await $u.run('procureOrdersgetOrder', { code }, options))?.data ?? undefined
}
export const orderLife: Pick<Life<MallOrder>, 'read' | 'state'> = {
  state: 'status',
  read: (order) => readOrder(order),
}
