import type { State } from '@/lists/states'

/** What became of an enquiry. Three of its states say the same. */
export const enquiryStates: State[] = [
  { name: '待报价', value: 0, tone: 'warn' },
  { name: '已报价', value: 1, tone: 'info' },
  { name: '已失效', value: 2 },
  { name: '已失效', value: 3 },
  { name: '已失效', value: 4 },
  { name: '待发货', value: 5, tone: 'warn' },
  { name: '已发货', value: 6, tone: 'good' },
  // Goods have come back.
  { name: '待处理', value: 7, tone: 'warn' },
  { name: '已处理', value: 8, tone: 'good' },
]

/** Lists ask with other figures than the records have. */
export const enquiryTabs = [
  { name: '待报价', value: 2 },
  { name: '已报价', value: 1 },
  { name: '已失效', value: 3 },
  { name: '待发货', value: 4 },
  { name: '已发货', value: 6 },
  { name: '全部', value: 0 },
]
