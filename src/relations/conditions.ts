import { type Choices, choice, dateKeys, type FilterRow } from '@/components/filter/rows'

export const typed = (field: string, name: string, placeholder = `请输入${name}`): FilterRow => ({
  field,
  name,
  placeholder,
})
export const days = (field: string, name: string): FilterRow => ({
  field,
  name,
  placeholder: `请选择${name}`,
  picker: 'range',
  keys: dateKeys(field),
})
const states = (field: string, name: string, options: Choices): FilterRow => ({
  field,
  name,
  ...choice(options),
})

const order = (field: string) => typed(field, '业务单号', '请填写订单号')
const customer = (name: string, phone: string) => [typed(name, '客户名称'), typed(phone, '手机号', '请输入客户手机号')]

/** The filter rows of each list, by the `screenType` that its page gives the filter page. */
export const conditionsFor: Record<string, (() => FilterRow[]) | undefined> = {
  /** Complaints. */
  1: () => [
    order('code'),
    days('complaintDate', '投诉时间'),
    ...customer('customerName', 'handPhone'),
    states('complaintStatus', '处理状态', [
      ['待处理', '0'],
      ['已处理', '1'],
    ]),
  ],
  /** Evaluations. */
  2: () => [order('code'), days('createdAt', '评价时间'), ...customer('customerName', 'handPhone')],
  /** Returned goods. */
  3: () => [order('quotationxcode'), ...customer('customername', 'phone')],
  /** Orders that the shop and its customer have to confirm. */
  4: () => [
    typed('quotationxcode', '询价单号'),
    days('cashierdate', '采购时间'),
    typed('cmodel', '车型'),
    typed('comnoName', '供应商', '请输入供应商名称'),
    states('sellerReconciled', '是否对账', [
      ['未对账', '1'],
      ['已对账', '2'],
    ]),
  ],
}
