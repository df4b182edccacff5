/** The kinds of rated orders, by function code. */
export const ratedKinds: Record<string, string | undefined> = {
  C0106: '维修业务',
  C0140: '商城订单',
  C0141: '询价',
  C0142: '套餐销售',
  C0143: '储值销售',
}
