import { $u, type Asks, type CallOptions } from '@/api'
import { isIn, type Life, type Step } from '@/lists/steps'
import type { MarketItem } from '@/records/market'

/** The states of a seller's goods, in the order of the tabs. */
export const goodsStates = [
  { name: '在卖', value: 1 },
  { name: '草稿', value: 0 },
  { name: '审核', value: 3 },
  { name: '已下架', value: 2 },
] as const

export const readGoods = async (id: MarketItem['id'] | string, options?: CallOptions) =>
  (await $u.run('shopapiitemGetDetail', { id }, options))?.data ?? undefined
export const goodsLife: Pick<Life<MarketItem>, 'read' | 'state'> = {
  state: 'status',
  read: ({ id }) => readGoods(id),
}

const putUp: Pick<Step<MarketItem>, 'way' | 'confirms' | 'operation' | 'sends' | 'done'> = {
  way: 'on',
  confirms: () => '是否上架该商品',
  operation: 'shopapiitemPutaway',
  sends: ({ id }): Asks<'shopapiitemPutaway'> => ({ id }),
  done: '审核中，请稍后！',
}
export const goodsSteps: readonly Step<MarketItem>[] = [
  {
    name: '下架',
    way: 'back',
    fits: isIn('status', 1),
    confirms: () => '是否下架该商品',
    operation: 'shopapiitemDown',
    sends: ({ id }): Asks<'shopapiitemDown'> => ({ id }),
    done: '下架成功！',
  },
  { ...putUp, name: '提交审核', fits: isIn('status', 0) },
  { ...putUp, name: '上架', fits: isIn('status', 2) },
]
