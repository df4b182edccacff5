import type { State } from '@/lists/states'

export const complaintStates: State[] = [
  { name: '待处理', value: '0', tone: 'warn' },
  { name: '已处理', value: '1', tone: 'good' },
]

/** What is complained about, by its function code. */
export const complaintKinds: Record<string, string | undefined> = {
  C0144: '维修业务投诉',
  C0145: '商城订单投诉',
  C0146: '询价投诉',
  C0147: '套餐销售投诉',
  C0148: '储值销售投诉',
}
