import type { FormRow } from '@/components/form/rows'
import type { State } from '@/lists/states'
import type { Complaint } from '@/records/relations'
import { pickWord } from './words'

export const complaintStates: State[] = [
  { name: '待处理', value: '0' },
  { name: '已处理', value: '1' },
]

/** The kinds of complaints, by function code. */
export const complaintKinds: Record<string, string | undefined> = {
  C0144: '维修业务投诉',
  C0145: '商城订单投诉',
  C0146: '询价投诉',
  C0147: '套餐销售投诉',
  C0148: '储值销售投诉',
}

/** The form rows for the reply to a complaint. */
export const settlement: FormRow<Complaint>[] = [
  { label: '投诉处理', field: 'disposeWay', needed: true, pick: pickWord('disposeWay', 14, '投诉处理') },
  { label: '处理结果', field: 'disposeResult', needed: true, pick: pickWord('disposeResult', 15, '处理结果') },
  { label: '备注信息', field: 'disposeRemarks', kind: 'note' },
]
