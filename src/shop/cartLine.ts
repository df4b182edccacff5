import type { UserInfo } from '@/api/host'
import type { MallGoods, PackedGoods } from '@/records/procurement'

/** Goods as the cart takes them in. The names are those of who buys, the codes those of who sells. */
export const cartLine = (
  { unit, itemcode, itemname, cid: companyId, comno: companyComno }: MallGoods | PackedGoods,
  { cid, comno, comnoName, companyVO }: Partial<UserInfo>,
  qty: number,
) => ({
  cid,
  comno,
  carmateqty: 1,
  cartunit: unit,
  carunittotalqty: qty,
  companyComno,
  companyComnoName: comnoName,
  companyId,
  companyName: companyVO,
  itemcode,
  itemname,
  qty,
  sourcetype: 2,
})
