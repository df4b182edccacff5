import { expect, it } from 'vitest'
import { toneOf } from '@/components/StateChip.vue'

it.each([
  ['warn', '草稿 待审核 待付款 待收货 待付款(线下支付) 等待发货 未对账 已上架'],
  ['info', '执行中 收货中 支付中 已审核 已报价 发货完成 挂账结算'],
  ['good', '已结算 已完成 完成 拣货完成 付款完成 移入审核 订单已完成 已启用 已收货(线上支付)'],
  ['idle', '取消 已取消 买家取消 取消上架 作废 已作废 已失效 已停用 交易关闭 别的'],
  ['bad', '拒绝 已拒绝 入库拒绝 失败 未保存'],
])('%s is the colour of %s, on every page', (tone, words) => {
  for (const word of words.split(' ')) expect([word, toneOf(word)]).toEqual([word, tone])
})
