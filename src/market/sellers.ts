import { is, isGiven, isSameCode } from '@/common/text'
import type { MarketItem } from '@/records/market'
import { useStore } from '@/store'

/** Goods come from firms, and from persons, who have no company. */
type Seller = Pick<MarketItem, 'cid' | 'shopName' | 'userName'> & { userId?: string }
export const isPerson = ({ cid }: { cid?: string }) => is(cid, -1)

/** What a colleague has written is one's own firm's. */
export function isOwn({ cid, userId }: { cid?: string; userId?: unknown }) {
  const { cid: firm, usercode } = useStore().UserInfo
  return userId === usercode || (isGiven(cid) && !isPerson({ cid }) && isSameCode(cid, firm))
}

/** A firm sells as one, whoever put the goods up. */
export const sellerKey = (goods: Seller) => (isPerson(goods) ? `${goods.userId}个人` : `${goods.cid}企业`)
/** As the cart names them, and as a checkout does. */
export const cartSeller = (goods: Seller) => `${goods.shopName ?? ''}-${isPerson(goods) ? '个人' : '企业'}`
export const orderSeller = (goods: Seller) =>
  isPerson(goods) ? `${goods.userName ?? ''}-个人` : `${goods.shopName ?? ''}-企业`
/** Beside other offers of the same part. */
export const offerSeller = (goods: Seller) =>
  isPerson(goods) ? `个人-${goods.userName ?? ''}` : `自营-${goods.shopName || goods.userName || ''}`
