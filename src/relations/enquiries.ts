import { num } from '@/common/figures'
import { yuan } from '@/common/money'
import type { CardListConfig } from '@/lists/CardList.vue'
import { type State, stateOf } from '@/lists/states'
import type { CustomerEnquiry } from '@/records/relations'

/** The states of an enquiry. Three of them have the same name. */
export const enquiryStates: State[] = [
  { name: '待报价', value: 0 },
  { name: '已报价', value: 1 },
  { name: '已失效', value: 2 },
  { name: '已失效', value: 3 },
  { name: '已失效', value: 4 },
  { name: '待发货', value: 5 },
  { name: '已发货', value: 6 },
  // Returned goods.
  { name: '待处理', value: 7 },
  { name: '已处理', value: 8 },
]

/** The tabs of lists. Their values are not those of the states. */
export const enquiryTabs = [
  { name: '待报价', value: 2 },
  { name: '已报价', value: 1 },
  { name: '已失效', value: 3 },
  { name: '待发货', value: 4 },
  { name: '已发货', value: 6 },
  { name: '全部', value: 0 },
]

/** The amount of an enquiry, or "¥--" when it isn't known yet. */
export const worthOf = ({ totalpayamount }: Pick<CustomerEnquiry, 'totalpayamount'>) =>
  num(totalpayamount) ? yuan(totalpayamount) : '¥--'

/** What all lists of enquiries have in common. */
export const enquiryCards = {
  operation: 'inquiryPage',
  tabKey: 'type',
  rowKey: ({ quotationxcode }) => quotationxcode,
  headName: '订单号:',
  head: ({ quotationxcode }) => quotationxcode,
  chip: ({ status }) => stateOf(status, enquiryStates),
  facts: [
    { label: '订单时间', field: 'createdate' },
    { label: '客户名称', field: 'customername' },
    { label: '电话', field: 'phone', kind: 'tel' },
    { label: '车型', field: 'brand' },
  ],
} satisfies Partial<CardListConfig<CustomerEnquiry>>
