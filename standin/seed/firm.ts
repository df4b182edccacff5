import type { AccountName } from '../accounts.ts'
import type { Params } from '../call.ts'
import { daysAgo } from '../dates.ts'
import { brands, origins, qualities, vehicles } from './goods.ts'
import { kinds } from './kinds.ts'
import { roles } from './settings.ts'

/** A believable small firm: two shops, their people, partners and goods. The same at every start. */

export interface User extends Params {
  account?: AccountName
  usercode: string
  username: string
  handphone1: string
  shops: string[]
}
export interface Shop {
  id: number
  comno: string
  name: string
  companyName: string
}
export interface StockRow extends Params {
  itemcode: string
  comno: string
  locationcode: string
  salesqty: number
}

/** Figures that look random and never change. */
function dice(seed: number) {
  let state = seed
  const roll = (below: number) => {
    state = (Math.imul(state, 1_103_515_245) + 12_345) >>> 0
    return Math.floor((state / 2 ** 32) * below)
  }
  return { roll, of: <Value>(list: readonly Value[]) => list[roll(list.length)] as Value }
}
const padded = (value: number, length: number) => String(value).padStart(length, '0')

const company = '禾川汽配有限公司'
const shops: Shop[] = [
  { id: 1, comno: '001', name: '城东店', companyName: company },
  { id: 2, comno: '002', name: '城西店', companyName: company },
]

export const warehouses = [
  { location: '一号仓', locationcode: 'W01', comno: '001' },
  { location: '油品仓', locationcode: 'W02', comno: '001' },
  { location: '城西仓', locationcode: 'W03', comno: '002' },
]
export const binsOf = (locationcode: string) =>
  ['A', 'B', 'C'].flatMap((row) =>
    [1, 2, 3, 4].map((shelf) => ({
      bin: `${row}-${padded(shelf, 2)}`,
      locationcounty: `${row}区`,
      deliverysort: shelf,
      locationcode,
    })),
  )

/** Goods that are sold by the piece and by the box. */
export const unitGroups: Record<string, { unitsname: string; units: { currentunit: string; mateqty: number }[] }> = {
  U01: {
    unitsname: '桶/箱',
    units: [
      { currentunit: '桶', mateqty: 1 },
      { currentunit: '箱', mateqty: 6 },
    ],
  },
  U02: {
    unitsname: '只/盒',
    units: [
      { currentunit: '只', mateqty: 1 },
      { currentunit: '盒', mateqty: 12 },
    ],
  },
}
const groupOf: Record<string, string> = { 桶: 'U01', 火花塞: 'U02', 大灯灯泡: 'U02' }

const cent = (value: number) => Math.round(value * 100) / 100

interface Kind {
  category: string
  code: string
  name: string
  unit: string
  cost: number
  specifications: string[]
}
const allKinds: Kind[] = Object.values(kinds).flatMap((groups, first) =>
  Object.entries(groups).flatMap(([category, text], second) =>
    text
      .trim()
      .split('\n')
      .map((line) => {
        const [name = '', unit = '', cost = '', ...specifications] = line.trim().split(' ')
        return {
          category,
          code: padded((first + 1) * 100 + second + 1, 4),
          name,
          unit,
          cost: Number(cost),
          specifications,
        }
      }),
  ),
)

function goods(): StockRow[] {
  const { roll, of } = dice(7)
  const rows: StockRow[] = []
  for (const { category, code, name, unit, cost, specifications } of allKinds) {
    for (const specification of specifications) {
      for (let make = 0; make < 3; make++) {
        const number = rows.length / 2 + 1
        const costprice = cent(cost * (0.85 + roll(40) / 100))
        const price = cent(costprice * 1.5)
        const isFluid = code.startsWith('07')
        const item = {
          itemcode: `HC${padded(number, 5)}`,
          itemname: name,
          groupno: `${10_000 + roll(89_999)}-${of(['KA', 'TB', 'MX', 'R2'])}${100 + roll(899)}`,
          userdefcode: '',
          attribute1: specification,
          attribute2: isFluid ? '通用' : of(vehicles),
          attribute3: of(origins),
          attribute4: of(brands),
          attribute5: category,
          attributecode: code,
          quality: of(qualities),
          unit,
          lotunitcode: groupOf[name] ?? groupOf[unit] ?? '',
          mateqty: 1,
          price,
          tradeprice: cent(costprice * 1.3),
          transferprice: cent(costprice * 1.1),
          refprice1: cent(costprice * 1.45),
          refprice2: cent(costprice * 1.4),
          refprice3: cent(costprice * 1.35),
          costprice,
          incost: costprice,
          notaxcostprice: costprice,
          detailsigncoverphoto: '',
        }
        for (const { comno } of shops) {
          const places = warehouses.filter((place) => place.comno === comno)
          const place = (isFluid && places[1]) || places[0]
          const salesqty = roll(9) ? 2 + roll(60) : 0
          rows.push({
            ...item,
            ...(place as (typeof warehouses)[number]),
            id: rows.length + 1,
            bin: of(binsOf('')).bin,
            salesqty,
            stockqty: salesqty,
          })
        }
      }
    }
  }
  return rows
}

const surnames = [...'陈林黄张李王吴刘蔡杨许郑谢郭洪曾邱周叶苏庄吕江何萧罗高徐']
const given = [...'伟芳敏静磊洋勇艳杰涛明超兰霞平刚桂英华玉萍红军建国海燕志强文秀云']
const places = [
  '城东',
  '城西',
  '南环',
  '北站',
  '东湖',
  '滨江',
  '新港',
  '永泰',
  '同德',
  '石桥',
  '青山',
  '长岭',
  '凤凰',
  '金沙',
  '白云',
]
const words = [
  '顺达',
  '鑫源',
  '宏图',
  '安驰',
  '众诚',
  '瑞丰',
  '捷通',
  '恒信',
  '联盛',
  '卓越',
  '华泰',
  '嘉和',
  '锦程',
  '远航',
  '正兴',
]
const trades = ['汽修厂', '汽车服务中心', '快修店', '轮胎店', '汽车美容', '车队']

function customers(): Params[] {
  const { roll, of } = dice(42)
  const list: Params[] = []
  for (const place of places)
    for (const word of words)
      for (const trade of trades) {
        if (list.length >= 1350) break
        list.push({ customername: `${place}${word}${trade}`, customertype: trade === '车队' ? '车队' : '综合维修厂' })
      }
  while (list.length < 3000) list.push({ customertype: '个人车主' })
  return list.map((party, place) => {
    const linkman = of(surnames) + of(given) + (roll(3) ? of(given) : '')
    const salesman = of(['林可', '许文杰', '陈晓燕'])
    return {
      ...party,
      id: place + 1,
      customercode: `K${padded(place + 1, 5)}`,
      customername: party.customername ?? `${linkman}（粤${of([...'ABCDE'])}${padded(roll(99_999), 5)}）`,
      linkman,
      sex: roll(4) ? '男' : '女',
      handphone: `13${padded(roll(999_999_999), 9)}`,
      phone: roll(3) ? '' : `020-38${padded(roll(999_999), 6)}`,
      province: '广东省',
      city: '广州市',
      area: of(['白云区', '天河区', '番禺区', '黄埔区']),
      address: `${of(places)}路${1 + roll(300)}号`,
      partssalesprice: of(['price', 'price', 'tradeprice', 'refprice3']),
      acctype: of(['现金', '微信', '月结']),
      invoicetype: '收据',
      taxrate: '1.00',
      relasalesman: salesman,
      createdate: daysAgo(3 + roll(900), roll(480)),
      totalbalanceamount: roll(4) ? 0 : cent(roll(900_000) / 100),
      isblacklist: place % 97 === 13 ? 2 : place % 41 === 7 ? 1 : 0,
      comnocode: '',
      memberid: '',
      parameterMappiclist: [],
    }
  })
}

function suppliers(): Params[] {
  const { roll, of } = dice(99)
  return Array.from({ length: 60 }, (_, place) => {
    const linkman = of(surnames) + of(given)
    return {
      id: 5001 + place,
      customercode: `G${padded(place + 1, 4)}`,
      customername: `${words[place % words.length]}${['汽配', '滤清器', '制动系统', '润滑油'][Math.floor(place / words.length)]}有限公司`,
      linkman,
      handphone: `138${padded(roll(99_999_999), 8)}`,
      phone: '',
      suppliertype: of(['品牌厂家', '省级代理', '市场同行']),
      acctype: of(['对公转账', '月结']),
      createdate: daysAgo(30 + roll(900)),
      totalbalanceamount: roll(2) ? 0 : cent(roll(4_000_000) / 100),
      isblacklist: 0,
      parameterMappiclist: [],
    }
  })
}

const staff: [name: string, phone: string, more: Params][] = [
  [
    '沈国栋',
    '13800138001',
    { account: 'admin', usertype: '0', shops: ['001', '002'], role: roles.admin, isbuyer: 1, issalesman: 1 },
  ],
  ['林可', '13800138002', { account: 'salesman', usertype: '1', shops: ['001'], role: roles.salesman, issalesman: 1 }],
  ['许文杰', '13800138003', { issalesman: 1 }],
  ['陈晓燕', '13800138004', { issalesman: 1, isbuyer: 1 }],
  ['何志强', '13800138005', { isbuyer: 1 }],
  ['罗秀云', '13800138006', { isaccountperson: 1 }],
]
const users = (): User[] =>
  staff.map(([username, handphone1, more], place) => ({
    id: 101 + place,
    usercode: `Y${padded(place + 1, 3)}`,
    username,
    handphone1,
    usertype: '1',
    cid: 9001,
    isvoicemsg: '1',
    userpic: '',
    headurl: '',
    cclass: '',
    shops: ['001'],
    ...more,
  }))

export const newFirm = () => ({ users: users(), shops, customers: customers(), suppliers: suppliers(), stock: goods() })
export type Firm = ReturnType<typeof newFirm>
