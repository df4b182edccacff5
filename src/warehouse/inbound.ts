import { type Asks, inShop } from '@/api'
import type { Fact } from '@/components/Facts.vue'
import type { InboundTask } from '@/records/warehouse'
import { inboundStates, lackStates, receivingStates, shelvingStates } from './states'
import type { TaskKind } from './tasks'

const inbound = { kind: 'enterm', keyField: 'entermcode', operation: 'entermPage', searchKey: 'querykey' } as const
/** The tasks for goods that come in. Each step has its own list. */
export const arrivals: TaskKind<InboundTask> = {
  ...inbound,
  asks: { gridCode: 'GW010102', conditionCode: 'QW010102' } satisfies Asks<'entermPage'>,
  states: inboundStates,
}
export const receiving: TaskKind<InboundTask> = {
  ...inbound,
  asks: { gridCode: 'GW010104', conditionCode: 'QW010104' } satisfies Asks<'entermPage'>,
  states: receivingStates,
}
export const shelving: TaskKind<InboundTask> = {
  ...inbound,
  asks: { gridCode: 'GW010106', conditionCode: 'QW010106' } satisfies Asks<'entermPage'>,
  states: shelvingStates,
}

export const nameInbound = ({ entermcode, comno }: InboundTask) => ({ entermcode, ...inShop(comno) })

/** `number` is the name of the task number, which is different in each step. */
export const inboundFacts = (number = '入库任务单号'): readonly Fact<InboundTask>[] => [
  { label: '单据时间', field: 'docdate' },
  { label: '采购员', field: 'buyername' },
  { label: '仓库', field: 'location' },
  { label: '业务单据号', field: 'billcode' },
  { label: number, field: 'entermcode' },
]
const total: Fact<InboundTask> = { label: '总数量', field: 'totalqty', kind: 'qty' }
export const received: readonly Fact<InboundTask>[] = [{ label: '收货数', field: 'checkerqty', kind: 'qty' }, total]
export const shelved: readonly Fact<InboundTask>[] = [{ label: '上架数', field: 'receiveqty', kind: 'qty' }, total]

/** For the list and for the page of the task. */
export const cancelReceiving = {
  name: '取消',
  way: 'end',
  confirms: ({ entermcode }: InboundTask) =>
    `收货单（${entermcode}）未完成收货，取消后，该收货单将无法进行收货，确定取消？`,
  operation: 'entermCheckCancel',
  sends: (task: InboundTask): Asks<'entermCheckCancel'> => ({ ...nameInbound(task), checkerremarks: '' }),
  done: '已取消',
} as const
export const cancelShelving = {
  name: '取消',
  way: 'end',
  confirms: ({ entermcode }: InboundTask) =>
    `上架单（${entermcode}）未完成上架，取消后， 该收货单将无法进行上架，取消上架数将直接转入可售数中，确定取消？`,
  operation: 'entermReceiveCancel',
  sends: (task: InboundTask): Asks<'entermReceiveCancel'> => ({ ...nameInbound(task), receiveremarks: '' }),
  done: '已取消',
} as const

/** Tasks with missing goods. */
export const receivingDifferences: TaskKind<InboundTask> = {
  ...inbound,
  operation: 'entermLackPage',
  searchKey: 'keyword',
  states: lackStates,
}
