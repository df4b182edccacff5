import type { Place } from './goods.ts'
import { brands, origins, qualities, specifications, vehicles } from './goods.ts'

export interface DictionaryEntry {
  id: number
  /** The dictionary that it belongs to. */
  pid: number
  name: string
  /** Codes of the shops that it applies to; empty for all. */
  comnocode: string
  isall: number
  indexid: string
  [other: string]: unknown
}
export interface Dictionary {
  id: number
  label: string
  children: DictionaryEntry[]
}

type Entry = string | [name: string, more: Record<string, string | number>]
type Plan = Record<number, [label: string, ...entries: Entry[]]>

const account = (isarrear: number, isotheracctype = 0) => ({ isarrear, isotheracctype })

const publicdata: Plan = {
  1: [
    '支付方式',
    ['现金', account(0)],
    ['微信', account(0)],
    ['支付宝', account(0)],
    ['刷卡', account(0)],
    ['对公转账', account(0)],
    ['月结', account(1)],
    ['挂账', account(1)],
    ['抵扣券', account(0, 1)],
    ['预存款', account(0, 2)],
    // Only one of the shops has it.
    ['城西收款码', { ...account(0), comnocode: '002', isall: 0 }],
  ],
  2: [
    '公司抬头',
    [
      '禾川汽配有限公司',
      {
        linkman: '沈国栋',
        phone: '020-38500110',
        province: '广东省',
        city: '广州市',
        area: '白云区',
        address: '永泰汽配城A区12号',
      },
    ],
  ],
  3: ['银行', ['对公基本户', { bankcard: '6222000012340001' }], ['对公一般户', { bankcard: '6222000012340002' }]],
  7: [
    '物流公司',
    ['远途快运', { carrycode: 'WL001' }],
    ['顺途速递', { carrycode: 'WL002' }],
    ['通途货运', { carrycode: 'WL003' }],
    ['市内专送', { carrycode: 'WL004' }],
  ],
  8: ['部门', '销售部', '采购部', '仓储部', '财务部', '配送部', '管理部'],
  11: [
    '发票类型',
    ['收据', { taxrate: '1.00' }],
    ['增值税普通发票', { taxrate: '3.00' }],
    ['增值税专用发票', { taxrate: '13.00' }],
  ],
  13: ['其他收入类别', '废旧件回收', '供应商返利', '运费收入', '场地出租', '其他收入'],
  14: ['费用类别', '房租', '水电费', '运费', '办公用品', '差旅费', '业务招待费', '车辆费用', '工资福利'],
  30: ['配送方式', '门店配送', '快递'],
  31: [
    '箱型',
    ['小号纸箱', { boxprice: '2.00' }],
    ['大号纸箱', { boxprice: '4.00' }],
    ['木箱', { boxprice: '35.00' }],
    ['木架', { boxprice: '20.00' }],
  ],
}

const customer: Plan = {
  1: ['客户来源', '上门拜访', '老客户介绍', '电话咨询', '小程序', '展会', '同行转介'],
  2: ['客户类型', '综合维修厂', '快修店', '轮胎店', '美容店', '汽配同行', '车队', '个人车主'],
  4: ['回访方式', '电话', '微信', '上门'],
  7: ['回访失败原因', '无人接听', '号码错误', '客户忙', '拒绝回访'],
  10: ['供应商类型', '品牌厂家', '省级代理', '市场同行', '拆车件'],
  12: ['投诉诉求', '退货', '换货', '补发', '赔偿', '道歉'],
  13: ['投诉原因', '质量问题', '发错货', '少发货', '配送太慢', '服务态度'],
  14: ['投诉处理方式', '退货退款', '换货', '补发', '减免货款', '解释说明'],
  15: ['投诉处理结果', '客户满意', '客户接受', '客户不满意'],
}

const partsbusiness: Plan = {
  2: ['品牌', ...brands],
  3: ['产地', ...origins],
  4: ['计量单位', '只', '件', '套', '副', '条', '支', '根', '个', '桶', '瓶', '盒', '箱'],
  5: ['型号', ...vehicles],
  11: ['规格', ...specifications],
  12: ['品质', ...qualities],
}

const rectype: Plan = {
  1: ['英文名称', 'Filter', 'Brake', 'Bearing', 'Belt', 'Lamp', 'Oil', 'Pump', 'Sensor', 'Suspension'],
  2: ['商品类型', '常用件', '易损件', '事故件', '油品', '精品'],
  3: ['班组', '早班', '晚班', '外勤组'],
}

const written = (plan: Plan): Dictionary[] =>
  Object.entries(plan).map(([key, [label, ...entries]]) => {
    const id = Number(key)
    return {
      id,
      label,
      children: entries.map((entry, place) => {
        const [name, more] = typeof entry === 'string' ? [entry] : entry
        return { id: id * 1000 + place + 1, pid: id, name, comnocode: '', isall: 1, indexid: String(place), ...more }
      }),
    }
  })

/** The dictionaries of each family. That of the warehouses also says where they are. */
export function newDictionaries(places: Place[], bins: string[]) {
  const warehouses = places.map(({ location, locationcode, comno }): Entry => {
    const more = { locationcode, comnocode: comno, isall: 0, warehousemanager: '', phone: '', warehouseattributes: '' }
    return [location, more]
  })
  return {
    publicdata: written(publicdata),
    customer: written(customer),
    partsbusiness: written({ 1: ['仓库', ...warehouses], 6: ['仓位', ...bins], ...partsbusiness }),
    rectype: written(rectype),
  }
}
export type Family = keyof ReturnType<typeof newDictionaries>
