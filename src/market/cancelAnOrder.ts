import { askAct } from '@/components/askAct'
import { slideIn } from '@/components/slideIn'
import ReasonSheet from './ReasonSheet.vue'

const reasons = ['下错订单', '商家原因', '平台原因', '物流原因', '其它原因']

/** Asks a buyer whether and why he cancels an order. True when he does. */
export const cancelAnOrder = async () =>
  (await askAct('本单商品非常热销，取消后将有可能失去该库存锁定，确定继续操作吗？')) &&
  Boolean(await slideIn<string>(ReasonSheet, { reasons }))
