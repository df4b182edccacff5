import type { Book } from '@/lists/book'
import type { Carrier } from '@/records/selling'

export const carriers: Book<Carrier> = {
  name: '快递',
  list: 'userLogisticsPage',
  save: 'userLogisticsSave',
  update: 'userLogisticsUpdate',
  remove: 'userLogisticsDelete',
  rows: [
    { label: '快递公司', field: 'logistics', needed: '请填写快递公司', hint: '请填写快递公司' },
    { label: '设为默认', field: 'isDefault', kind: 'switch' },
  ],
  parts: [
    { label: '快递公司', fields: ['logistics'] },
    { label: '设为默认', fields: ['isDefault'] },
  ],
  blank: () => ({ logistics: '', isDefault: 1 }),
}
