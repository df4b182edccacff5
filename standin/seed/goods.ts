import { daysAgo } from '../dates.ts'
import type { Params } from '../rows.ts'
import { cent, dice, mixed, padded } from './dice.ts'
import { kinds } from './kinds.ts'

export const brands = ['劲泽', '铂擎', '安驭', '睿川', '远铎', '恒骁', '坤擎', '捷沃特']
export const origins = ['广东', '浙江', '江苏', '山东', '河北', '进口']
export const qualities = ['原厂件', '品牌件', '副厂件', '拆车件']
export const vehicles = [
  '云岭L5 1.5T',
  '云岭L7 2.0T',
  '凌川T3 1.6L',
  '凌川T6 1.8T',
  '瀚途S2 1.5L',
  '瀚途S7 2.0T',
  '沐野C1 1.3L',
  '沐野C4 1.6L',
  '启原G6 2.4L',
  '启原G8 3.0L',
  '逐岳V5 1.9D',
  '逐岳V9 2.8D',
]

/** A kind of goods; its code begins with that of the category above. */
export interface Category {
  id: number
  attributecode: string
  attributetype: string
  shopsale: number
}
interface Kind {
  code: string
  name: string
  unit: string
  cost: number
  specifications: string[]
}
export const categories: Category[] = []
const catalogue: Kind[] = []
function categoryBelow(above: string, place: number, attributetype: string) {
  const attributecode = above + padded(place + 1, 2)
  const shopsale = attributecode.startsWith('05') ? 0 : 1
  categories.push({ id: categories.length + 1, attributecode, attributetype, shopsale })
  return attributecode
}
Object.entries(kinds).forEach(([system, groups], first) => {
  const top = categoryBelow('', first, system)
  Object.entries(groups).forEach(([group, lines], second) => {
    const middle = categoryBelow(top, second, group)
    lines
      .trim()
      .split('\n')
      .forEach((line, third) => {
        const [name = '', unit = '', cost, ...specifications] = line.trim().split(' ')
        catalogue.push({ code: categoryBelow(middle, third, name), name, unit, cost: Number(cost), specifications })
      })
  })
})
export const specifications = [...new Set(catalogue.flatMap((kind) => kind.specifications))]

/** Goods that are sold by the piece and by the box. */
export const unitGroups = [
  { unitscode: 'U01', unitsname: '桶/箱', small: '桶', large: '箱', mateqty: 6 },
  { unitscode: 'U02', unitsname: '只/盒', small: '只', large: '盒', mateqty: 12 },
]
const groupOf = ({ name, unit }: Kind) =>
  unitGroups.find(({ small }) => small === unit && (unit === '桶' || /火花塞|灯泡/.test(name)))

const drawings = [
  'M30 25h40v50H30zM35 25v-6h30v6M38 32v36M46 32v36M54 32v36M62 32v36',
  'M50 18v12M42 30h16v40H42zM46 70v14h8V70M38 40h24M38 50h24M38 60h24',
  'M50 20a30 30 0 1 0 .1 0M50 40a10 10 0 1 0 .1 0',
  'M25 38h50v36H25zM32 38v-7h10v7M58 38v-7h10v7M34 54h10M56 54h10M61 49v10',
  'M18 62q32-30 64 0l-6 12q-26-20-52 0z',
  'M50 22v56M26 36l48 28M26 64l48-28',
  'M36 30h28l6 12v38H30V42zM44 30v-9h12v9M30 54h40',
]
const pictureOf = (code: string) =>
  `data:image/svg+xml,${encodeURIComponent(
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 100 100"><path fill="#eef2f7" d="M0 0h100v100H0z"/><path fill="#fff" stroke="#5b6b80" stroke-width="3" d="${drawings[Number(code.slice(0, 2)) - 1]}"/></svg>`,
  )}`

const margins = {
  price: 1.5,
  tradeprice: 1.3,
  transferprice: 1.1,
  refprice1: 1.45,
  refprice2: 1.4,
  refprice3: 1.35,
  refprice4: 1.6,
  fobprice: 0.2,
  prefprice1: 1.42,
  prefprice2: 1.38,
  prefprice3: 1.2,
  prefprice4: 1.33,
  prefprice5: 1.28,
  prefprice6: 1.25,
  costprice: 1,
}

const priceTiers = Object.keys(margins)
export const pricesOf = (record: Params) => Object.fromEntries(priceTiers.map((tier) => [tier, record[tier]]))

/** The records of all goods, as their form knows them. */
export function newItems(comnos: string[]): Params[] {
  const { roll, of } = dice(7)
  const items: Params[] = []
  for (const kind of catalogue) {
    const { code, name, unit, specifications } = kind
    const isFluid = code.startsWith('07')
    const group = groupOf(kind)
    for (const specification of [...specifications, ...specifications]) {
      const itemcode = `HC${padded(items.length + 1, 5)}`
      const cost = cent(kind.cost * (0.85 + roll(40) / 100))
      const hasPicture = roll(3) > 0
      const upshelf = roll(4) ? '2' : '0'
      items.push({
        id: items.length + 1,
        itemmitemcode: itemcode,
        itemmitemname: name,
        itemmgroupno: `${10_000 + roll(89_999)}-${of(['KA', 'TB', 'MX', 'R2'])}${100 + roll(899)}`,
        itemmuserdefcode: roll(3) ? '' : `${code}-${items.length + 1}`,
        itemmattribute1: specification,
        itemmattribute2: isFluid ? '通用' : of(vehicles),
        itemmattribute3: of(origins),
        itemmattribute4: of(brands),
        itemmattribute5: name,
        itemmattributecode: code,
        itemmquality: of(qualities),
        itemstype: isFluid ? '油品' : of(['常用件', '易损件']),
        itemmunit: unit,
        itemmismultiunit: group ? '1' : '0',
        itemmlotunitcode: group?.unitscode ?? '',
        itemmlotunitname: group?.unitsname ?? '',
        itemmmateqty: 1,
        itemmminunit: unit,
        itemmcancelis: roll(60) ? 0 : 1,
        itemmshopsale: Number(upshelf),
        itemmispriceuniform: items.length % 5 === 4 ? 0 : 1,
        itemmisspecification: 0,
        itemmitemremarks: '',
        itemmpiclist: hasPicture ? [pictureOf(code)] : [],
        detailsigncoverphoto: hasPicture ? pictureOf(code) : '',
        detailsignmarketprice: cent(cost * 1.8),
        detailsigninitialsale: 1,
        detailsigndeliverymethod: 0,
        detailsignshowremaining: 1,
        detailsignpurchaselimit: 0,
        specificationshop: [
          {
            type: 1,
            comno: comnos[0],
            itemcode,
            ...Object.fromEntries(Object.entries(margins).map(([tier, margin]) => [tier, cent(cost * margin)])),
          },
        ],
        putaway: comnos.map((comno) => ({ comno, upshelf, upshelfstartdate: '', upshelfenddate: '' })),
      })
    }
  }
  return items.map((_item, place) => items[mixed(place, items.length)] as Params)
}

/** What lists, stock and bills show of an item: the same fields under shorter names. */
export function shortOf(item: Params): Params {
  const short: Params = {}
  for (const [field, value] of Object.entries(item)) if (field.startsWith('itemm')) short[field.slice(5)] = value
  for (const tier of priceTiers) short[tier] = Number(item.specificationshop?.[0]?.[tier]) || 0
  return {
    ...short,
    mateqty: Number(short.mateqty) || 1,
    cancelis: Number(short.cancelis) || 0,
    incost: short.costprice,
    notaxcostprice: cent(short.costprice / 1.13),
    hasimg: item.itemmpiclist?.length ? '1' : '0',
    itemmpiclist: item.itemmpiclist ?? [],
    detailsigncoverphoto: item.detailsigncoverphoto ?? '',
  }
}

export interface Place {
  location: string
  locationcode: string
  comno: string
}
export interface StockRow extends Params, Place {
  id: number
  itemcode: string
  bin: string
  /** These three are sums of the stock journal, which alone writes them. */
  readonly stockqty: number
  readonly salesqty: number
  readonly costprice: number
}

/** An item's stock at one place. */
export function stockRow(item: Params, { location, locationcode, comno }: Place, id: number, bin = '', qty = 0) {
  const { upshelf = '0' } = item.putaway?.find((shop: Params) => shop.comno === comno) ?? {}
  return {
    ...shortOf(item),
    id,
    stockid: `KC${padded(id, 6)}`,
    comno,
    location,
    locationcode,
    bin,
    upshelf,
    stockqty: qty,
    salesqty: qty,
    reseqty: 0,
    predeliqty: 0,
    stayonshelfqty: 0,
  } as unknown as StockRow
}

/** Where prices aren't the same everywhere, other shops take a little more than the first. */
function pricesIn(comno: string, { itemmispriceuniform, specificationshop: [first] }: Params) {
  if (itemmispriceuniform || comno === first.comno) return {}
  return { price: cent(first.price * 1.05), tradeprice: cent(first.tradeprice * 1.05) }
}

/** Every shop keeps all goods, oils apart where there is a warehouse for them; some stand in both. */
export function newStock(items: Params[], places: Place[], bins: (locationcode: string) => { bin: string }[]) {
  const { roll, of } = dice(23)
  const rows: StockRow[] = []
  for (const item of items) {
    const isFluid = item.itemmattributecode.startsWith('07')
    for (const comno of new Set(places.map((place) => place.comno))) {
      const [main, second] = places.filter((place) => place.comno === comno) as [Place, Place?]
      for (const place of isFluid && second ? [second, main] : [main]) {
        const qty = roll(9) ? 2 + roll(60) : 0
        const days = roll(90)
        const { bin } = of(bins(place.locationcode))
        const age = days + roll(60) + roll(80)
        rows.push({
          ...stockRow(item, place, rows.length + 1, bin, qty),
          ...pricesIn(comno, item),
          lastindate: daysAgo(age),
          lastoutdate: daysAgo(days),
          instockDays: days,
          turnoverDays: age,
        })
      }
    }
  }
  return rows
}
