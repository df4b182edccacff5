import type { Asks } from '@/api'
import { everyRow } from '@/api/everyRow'
import { num } from '@/common/figures'
import { is } from '@/common/text'
import { regionOf } from '@/components/address'
import { choose } from '@/components/choose'
import { type DictEntry, entriesOf } from '@/components/dictionary'
import type { Fact } from '@/components/Facts.vue'
import type { FormRow } from '@/components/form/rows'
import type { CardListConfig } from '@/lists/CardList.vue'
import { type State, stateOf } from '@/lists/states'
import { isIn, type Step } from '@/lists/steps'
import type { Box, Consignee } from '@/records/warehouse'
import { dialog, toast } from '@/runtime/feedback'
import type { TaskLife } from './tasks'

const boxStates: readonly State[] = [
  { name: '执行中', value: 1 },
  { name: '已完成', value: 2 },
  { name: '已发货', value: 3 },
]
export const isPacking = isIn<Box>('status', 1)
export const isComplete = isIn<Box>('status', 2)
export const isShipped = isIn<Box>('status', 3)

// ---- the consignee of a box ----

/** Identifies a consignee for the backend. Empty fields are sent, too: without them, some backends refuse the call. */
export const groupOf = ({ compnaycode = '', locationcode = '', receiveaddress = '' }: Consignee) => ({
  compnaycode,
  locationcode,
  receiveaddress,
})
const consigneeOf = (record: Consignee): Asks<'packagemSave'> => ({
  ...groupOf(record),
  compnayname: record.compnayname,
  location: record.location,
  receivename: record.receivename,
  receivephone: record.receivephone,
  receiveprovince: record.receiveprovince,
  receivecity: record.receivecity,
  receivearea: record.receivearea,
})
export const regionText = ({ receiveprovince, receivecity, receivearea }: Omit<Consignee, 'compnaycode'>) =>
  receivearea ? regionOf({ province: receiveprovince, city: receivecity, area: receivearea }) : ''
export const consigneeFacts: readonly Fact<Consignee>[] = [
  { label: '电话', field: 'receivephone' },
  { label: '区域', field: 'receivearea', shows: regionText },
  { label: '收货地址', field: 'receiveaddress' },
]
export const boxFacts: readonly Fact<Box>[] = [
  ...consigneeFacts,
  { label: '包装单号', field: 'packagemcode' },
  { label: '单据日期', field: 'createdate' },
]
export const closingOf = ({ boxstatus, shuttatus }: Box) =>
  `${is(boxstatus, 1) ? '待钉箱' : '已钉箱'}/${is(shuttatus, 1) ? '待封箱' : '已封箱'}`

// ---- the steps of a box ----

const withStage = (box: Box): Box => ({ ...box, stage: `${box.status}/${closingOf(box)}` })

/** All boxes of a consignee, also the sent ones. */
export async function boxesOf(consignee: Consignee) {
  const asked = { ...groupOf(consignee), size: 200 }
  return (await everyRow('packagemGetDetailsList', asked, { unmasked: true }))?.map(withStage)
}
export const boxLife: TaskLife<Box> = {
  kind: 'packagem',
  key: 'packagemcode',
  state: 'stage',
  states: boxStates,
  shownState: 'status',
  read: async (box) => (await boxesOf(box))?.find(({ packagemcode }) => packagemcode === box.packagemcode),
}

/** What all lists of boxes have in common. */
export const boxCards = {
  map: withStage,
  tabs: [{ name: '全部' }, ...boxStates.slice(0, 2)],
  tabKey: 'status',
  kind: 'packagem',
  keyField: 'packagemcode',
  life: boxLife,
  head: ({ compnayname }) => compnayname,
  under: closingOf,
  chip: ({ status }) => stateOf(status, boxStates),
  facts: [...boxFacts, { label: '装箱数量', field: 'totalqty', kind: 'qty' }],
} satisfies Partial<CardListConfig<Box>>

/** False for an empty box, with which no step is possible. Tells the user. */
export async function isFilled({ packagemcode, totalqty }: Box, step: string) {
  if (num(totalqty) > 0) return true
  await dialog({ title: '提示', message: `装箱单号：${packagemcode} 还没有加入配件，不能进行${step}!` })
  return false
}
export const unpacked = '没有装入的配件会回到待发明细。'

const byCode = ({ packagemcode }: Pick<Box, 'packagemcode'>): Asks<'packagemShut'> => ({ packagemcode: [packagemcode] })

const nailing = (types: DictEntry[]): FormRow<Box>[] => [
  { label: '装箱单号', field: 'packagemcode', fixed: true },
  {
    label: '钉箱类型',
    field: 'boxtype',
    needed: true,
    async pick({ boxtype }) {
      const type = await choose({ title: '钉箱类型', current: boxtype, from: types, text: ({ name }) => name })
      return type && { boxtype: type.name, boxprice: num(type.boxprice) }
    },
  },
  { label: '钉箱费用', field: 'boxprice', kind: 'figure', needed: true },
  { label: '备注', field: 'boxremarks', hint: '选填' },
]
export const nail: Step<Box> = {
  name: '钉箱',
  fits: (box) => isPacking(box) && isIn<Box>('boxstatus', 1)(box),
  changes: 'packagem',
  confirms: (box) => isFilled(box, '钉箱'),
  async fills(box) {
    const types = await entriesOf(31)
    if (types && !types.length) toast('请先配置钉箱类型！')
    const record = { ...box, boxtype: '', boxprice: 0, boxremarks: '' }
    return types?.length ? { title: '钉箱', rows: nailing(types), record } : undefined
  },
  operation: 'packagemSetBox',
  sends: ({ boxtype, boxprice, boxremarks, ...box }): Asks<'packagemSetBox'> => ({
    ...byCode(box),
    ...{ boxtype, boxprice, boxremarks },
  }),
}
export const seal: Step<Box> = {
  name: '封箱',
  fits: (box) => isPacking(box) && isIn<Box>('shuttatus', 1)(box),
  changes: 'packagem',
  confirms: (box) => isFilled(box, '封箱'),
  operation: 'packagemShut',
  sends: byCode,
}
export const complete: Step<Box> = {
  name: '装箱完成',
  done: '装箱完成',
  changes: 'packagem',
  confirms: (box) => isFilled(box, '装箱完成'),
  operation: 'packagemComplete',
  sends: byCode,
}
export const unpack: Step<Box> = {
  name: '拆箱',
  way: 'back',
  fits: isComplete,
  changes: 'packagem',
  confirms: ({ packagemcode }) => `装箱单号 【${packagemcode}】，拆箱 可以继续装入配件 是否确认？`,
  operation: 'packagemUnpacking',
  sends: byCode,
}
let newestAt = 0
/**
 * An empty box can't be removed, so a second tap within a second makes no other. After a lost answer, any empty box
 * counts as the new one.
 */
export const newBox = (consignee: Consignee): Step<Consignee> => ({
  name: '新建装箱单',
  subject: JSON.stringify(groupOf(consignee)),
  changes: 'packagem',
  prepares: async () => (Date.now() - newestAt > 1000 ? {} : undefined),
  operation: 'packagemSave',
  sends() {
    newestAt = Date.now()
    return consigneeOf(consignee)
  },
  isDone: async () => (await boxesOf(consignee))?.some((box) => isPacking(box) && !num(box.totalqty)),
})
