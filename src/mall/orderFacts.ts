import { yuan, yuanCutToCents } from '@/common/money'
import { is } from '@/common/text'
import { copyToClipboard } from '@/common/tool'
import type { Fact } from '@/components/Facts.vue'
import type { Field } from '@/components/form/rows'

interface Paid {
  payType?: unknown
  createdAt?: string
  updatedAt?: string
}
const isPaid = ({ payType }: Paid) => Boolean(payType)

/** The facts of an order. The arguments are the fields of its number, the price of its goods, and the paid amount. */
export const orderFacts = <O extends Paid>(number: Field<O>, goods: Field<O>, paid: Field<O>): Fact<O>[] => [
  { label: '订单编码', field: number, act: '复制', opens: (order) => copyToClipboard(String(order[number])) },
  { label: '下单时间', field: 'createdAt' as Field<O> },
  {
    label: '支付方式',
    field: number,
    fits: isPaid,
    shows: ({ payType }) => (is(payType, 1) ? '在线支付' : '线下支付'),
  },
  { label: '支付时间', field: 'updatedAt' as Field<O>, fits: isPaid },
  { label: '配送方式', field: number, shows: () => '包邮' },
  { label: '商品总额', field: goods, shows: (order) => yuanCutToCents(order[goods]) },
  { label: '运费', field: number, shows: () => yuan(0) },
  { label: '优惠金额', field: number, shows: () => yuan(0) },
  { label: '实付金额', field: paid, accent: 'decided', shows: (order) => yuanCutToCents(order[paid]) },
]
