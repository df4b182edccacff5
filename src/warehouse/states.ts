import type { State } from '@/lists/states'

/** The names of the states depend on the list. */
export const inboundStates: readonly State[] = [
  { name: '待收货', value: 0 },
  { name: '收货中', value: 1 },
  { name: '待上架', value: 2 },
  { name: '上架中', value: 3 },
  { name: '已完成', value: 4 },
  { name: '取消', value: -1 },
  { name: '取消收货', value: -2 },
  { name: '取消上架', value: -3 },
]
export const receivingStates: readonly State[] = [
  { name: '执行中', value: 1 },
  { name: '已完成', value: 2 },
  { name: '取消', value: -2 },
]
export const shelvingStates: readonly State[] = [
  { name: '待执行', value: 2 },
  { name: '待上架', value: 3 },
  { name: '已完成', value: 4 },
  { name: '取消', value: -3 },
]
export const outboundStates: readonly State[] = [
  { name: '待拣货', value: 0 },
  { name: '拣货中', value: 1 },
  { name: '拣货完成', value: 2 },
  { name: '取消', value: -1 },
]
export const pickingStates: readonly State[] = [
  { name: '待拣货', value: 1 },
  { name: '拣货中', value: 2 },
  { name: '完成', value: 3 },
  { name: '取消', value: -1 },
]
export const shippingStates: readonly State[] = [
  { name: '待收货', value: 0 },
  { name: '已完成', value: 1 },
]
/** The states of tasks with missing goods. They are settled in state 4. */
export const lackStates: readonly State[] = [
  { name: '待上架', value: 2 },
  { name: '上架中', value: 3 },
  { name: '已上架', value: 4 },
  { name: '取消', value: -2 },
  { name: '取消', value: -3 },
  { name: '已处理', value: 5 },
]
export const missingStates: readonly State[] = [
  { name: '待处理', value: 0 },
  { name: '再次发货', value: 2 },
  { name: '已确认', value: 1 },
]
