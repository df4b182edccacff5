import type { State } from '@/lists/states'

/** Each list calls the states of its tasks by its own step. Orange waits for somebody, blue is under way, green is done. */
export const inboundStates: readonly State[] = [
  { name: '待收货', value: 0, tone: 'warn' },
  { name: '收货中', value: 1, tone: 'info' },
  { name: '待上架', value: 2, tone: 'warn' },
  { name: '上架中', value: 3, tone: 'info' },
  { name: '已完成', value: 4, tone: 'good' },
  { name: '取消', value: -1, tone: 'idle' },
  { name: '取消收货', value: -2, tone: 'idle' },
  { name: '取消上架', value: -3, tone: 'idle' },
]
export const receivingStates: readonly State[] = [
  { name: '执行中', value: 1, tone: 'info' },
  { name: '已完成', value: 2, tone: 'good' },
  { name: '取消', value: -2, tone: 'idle' },
]
export const shelvingStates: readonly State[] = [
  { name: '待执行', value: 2, tone: 'warn' },
  { name: '待上架', value: 3, tone: 'warn' },
  { name: '已完成', value: 4, tone: 'good' },
  { name: '取消', value: -3, tone: 'idle' },
]
export const outboundStates: readonly State[] = [
  { name: '待拣货', value: 0, tone: 'warn' },
  { name: '拣货中', value: 1, tone: 'info' },
  { name: '拣货完成', value: 2, tone: 'good' },
  { name: '取消', value: -1, tone: 'idle' },
]
export const pickingStates: readonly State[] = [
  { name: '待拣货', value: 1, tone: 'warn' },
  { name: '拣货中', value: 2, tone: 'info' },
  { name: '完成', value: 3, tone: 'good' },
  { name: '取消', value: -1, tone: 'idle' },
]
export const shippingStates: readonly State[] = [
  { name: '待收货', value: 0, tone: 'warn' },
  { name: '已完成', value: 1, tone: 'good' },
]
/** Of tasks with something missing, which is settled once the rest lies on its shelf. */
export const lackStates: readonly State[] = [
  { name: '待上架', value: 2, tone: 'warn' },
  { name: '上架中', value: 3, tone: 'info' },
  { name: '已上架', value: 4, tone: 'warn' },
  { name: '取消', value: -2, tone: 'idle' },
  { name: '取消', value: -3, tone: 'idle' },
  { name: '已处理', value: 5, tone: 'good' },
]
export const missingStates: readonly State[] = [
  { name: '待处理', value: 0, tone: 'warn' },
  { name: '再次发货', value: 2, tone: 'good' },
  { name: '已确认', value: 1, tone: 'good' },
]
