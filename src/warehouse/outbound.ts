import { inShop } from '@/api'
import type { OutboundTask, PickList, ShippingDifference } from '@/records/warehouse'
import { missingStates, outboundStates, pickingStates } from './states'
import type { TaskKind } from './tasks'

export const outbound: TaskKind<OutboundTask> = {
  kind: 'leavem',
  keyField: 'leavemcode',
  operation: 'leavemPage',
  searchKey: 'keyword',
  states: outboundStates,
}
export const picking: TaskKind<PickList> = {
  kind: 'pickm',
  keyField: 'pickmcode',
  operation: 'pickmPage',
  searchKey: 'keyword',
  states: pickingStates,
}
export const shippingDifferences: TaskKind<ShippingDifference> = {
  kind: 'differencem',
  keyField: 'differencemcode',
  operation: 'differencemPage',
  searchKey: 'keyword',
  states: missingStates,
}

export const nameOutbound = ({ leavemcode, comno }: OutboundTask) => ({ leavemcode, ...inShop(comno) })
export const namePicking = ({ pickmcode, comno }: PickList) => ({ pickmcode, ...inShop(comno) })

export const cancelPicking = {
  name: '取消',
  way: 'end',
  confirms: ({ pickmcode }: PickList) =>
    `拣货单（${pickmcode}）未完成拣货，取消后， 该拣货单将无法进行拣货，确定取消？`,
  operation: 'pickmCancel',
  sends: namePicking,
  done: '已取消',
} as const
