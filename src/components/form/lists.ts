import type { Position } from '@/records/people'

/** Price tiers: the name that shows, and the price field that is stored. */
export const partssalespriceList = [
  ['销售价', 'price'],
  ['批发价', 'tradeprice'],
  ['调拨价', 'transferprice'],
  ['A价', 'refprice1'],
  ['AA价', 'refprice2'],
  ['会员价', 'refprice3'],
  ['参考价', 'refprice4'],
  ['外币价', 'fobprice'],
  ['优惠价1', 'prefprice1'],
  ['优惠价2', 'prefprice2'],
  ['优惠价3', 'prefprice3'],
  ['优惠价4', 'prefprice4'],
  ['优惠价5', 'prefprice5'],
  ['优惠价6', 'prefprice6'],
].map(([name = '', value = '']) => ({ name, value }))

/** Positions of staff, and the field of a staff record for each. */
const positions: [name: string, value: Position][] = [
  ['采购员', 'isbuyer'],
  ['销售员', 'issalesman'],
  ['财务员', 'isaccountperson'],
  ['验货员', 'ischecker'],
  ['质检员', 'isqc'],
  ['总检人', 'isworkchecker'],
  ['试车人', 'istestcar'],
  ['司机', 'isdriver'],
  ['发货员', 'isdeliverystaff'],
  ['送货员', 'isdeliveryman'],
  ['维修技工', 'isworker'],
  ['售后服务人员', 'isservice'],
  ['派工人', 'isworkleadername'],
  ['保险专员', 'isinsurance'],
  ['二手车专员', 'issecondcarperson'],
  ['客服', 'iscustomservice'],
  ['包装员', 'ispacker'],
  ['配货员', 'isdispatcher'],
  ['收货员', 'isreceivedelivery'],
]
export const RoleOptions = positions.map(([name, value]) => ({ name, value }))

export const customertag = ['开单', '结算', '收银', '回访', '保险']
export const periodUnits = ['天', '周', '月']
