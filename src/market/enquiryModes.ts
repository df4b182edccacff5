import type { Enquiry } from '@/records/enquiries'

/** How the page of an enquiry looks. "pool" is for sellers, the others are for the buyer, by state. */
type EnquiryMode = 'new' | 'waiting' | 'offered' | 'over' | 'pool'

/** The sections of the page, apart from the address and the remark. */
type Section =
  | 'car'
  /** The car, when it can't be changed any more. */
  | 'fixedCar'
  | 'state'
  | 'parts'
  /** The parts, for a seller. */
  | 'wanted'
  | 'pictures'
  | 'wishes'
  | 'suppliers'
  | 'summary'
type Act = '提交询价' | '取消询价' | '保存' | '再来一单' | '立即报价'

interface Look {
  title: string
  shows: readonly Section[]
  /** The name of the button that adds parts. Without it nothing on the page can be changed. */
  adds?: string
  /** Has a button that opens the offers. */
  hasOffers?: true
  acts: readonly Act[]
}

const entered = ['parts', 'pictures', 'wishes', 'suppliers'] as const
export const enquiryModes: Record<EnquiryMode, Look> = {
  new: { title: '发布询价', shows: ['car', ...entered], adds: '去添加', acts: ['提交询价'] },
  waiting: { title: '发布询价', shows: ['car', 'state', ...entered], adds: '追加配件', acts: ['取消询价', '保存'] },
  offered: { title: '发布询价', shows: ['state', 'fixedCar', ...entered], hasOffers: true, acts: ['再来一单'] },
  over: { title: '发布询价', shows: ['state', 'parts', 'suppliers', 'summary'], acts: ['再来一单'] },
  pool: { title: '查看询价', shows: ['wanted', 'summary'], acts: ['立即报价'] },
}

export function enquiryMode({ id, status }: Pick<Enquiry, 'id' | 'status'>, isPool: boolean): EnquiryMode {
  if (isPool) return 'pool'
  if (!id) return 'new'
  return (['waiting', 'offered'] as const)[Number(status)] ?? 'over'
}
