import { refuse } from '../call.ts'
import type { Params } from '../rows.ts'
import { vehicles } from '../seed/goods.ts'
import type { Answers } from './answers.ts'
import { readModel } from './cars.ts'
import { brandPicture } from './pictures.ts'

/** The brands with the levels that lead to their cars. The first have the models that the firm's goods are named after. */
const makers: [levels: string, brands: string][] = [
  ['车系 排量', 'Y云岭 L凌川 H瀚途 M沐野 Q启原 Z逐岳'],
  [
    '车系 车型',
    'A阿尔法罗密欧 A阿斯顿马丁 B标致 DDS D东风风神 F法拉利 F菲亚特 J捷豹 J江铃 L路特斯 L路虎 L雷诺 M名爵 N哪吒 Q奇瑞 R荣威 S萨博 T特斯拉 X小鹏 X雪铁龙 JJEEP K克莱斯勒 M迈凯伦 B宝马',
  ],
  ['市场 车系 车型', 'D道奇 M迈巴赫'],
  ['车系 发动机 车型', 'H哈弗 J极狐 B奔驰 Ssmart W魏派 C长城'],
  ['市场 车系 年款 发动机 车型', 'J江淮'],
  [
    '车系 年款 车型',
    'B宾利 C长安 F福特 G观致 L理想 M马自达 N尼桑 S斯巴鲁 Y英菲尼迪 B本田 A爱驰 B比亚迪 H海马 L兰博基尼 L领克 MMINI M玛莎拉蒂 W五菱 W威马 W沃尔沃 B北汽 B宝骏',
  ],
  ['车系 发动机 年款 车型', 'O讴歌 G广汽传祺 L雷克萨斯 Q起亚 X现代 X雪佛兰 L劳斯莱斯'],
  ['市场 车系 年款 车型', 'B别克 GGMC S三菱 K凯迪拉克'],
  ['市场 车系 代 年款 车型', 'B保时捷'],
  ['市场 车系 平台 年款 发动机 车型', 'A奥迪 S斯柯达 X西雅特'],
]
interface Brand {
  brandCode: string
  name: string
  acronym: string
  levels: string[]
}
const brands: Brand[] = makers
  .flatMap(([levels, names]) =>
    names.split(' ').map((name) => ({ name: name.slice(1), acronym: name.slice(0, 1), levels: levels.split(' ') })),
  )
  .map((brand, place) => ({ brandCode: String(100 + place), ...brand }))

const ownModels = vehicles.map((model, place) => ({ ...readModel(model), place }))
const choices: Record<string, string[]> = {
  市场: ['国产', '进口'],
  代: ['第一代', '第二代'],
  平台: ['MA', 'MB'],
  年款: ['2023', '2021', '2019'],
  发动机: ['1.5T', '2.0T'],
  车型: ['手动标准型', '自动舒适型', '自动豪华型'],
}
function seriesOf({ name, brandCode }: Brand) {
  const own = ownModels.filter(({ brand }) => brand === name).map(({ series }) => series)
  if (own.length) return own
  // Some brands have only one.
  const count = /路特斯|特斯拉/.test(name) ? 1 : 5
  return Array.from({ length: count }, (_, place) => `${'ACEQX'[place]}${(Number(brandCode) % 6) + place + 1}`)
}

/** The names below a choice; none when it is a car. */
function below(brand: Brand, path: readonly string[]): string[] {
  const level = brand.levels[path.length]
  if (brand.name === '凯迪拉克') {
    // Its older cars have no market of their own.
    if (!path.length) return ['GMNA', 'S1', 'S2']
    if (path[0] !== 'GMNA') return path.length === 1 ? choices.车型! : []
  }
  if (level === '代' && path[1]?.startsWith('A')) return ['G', 'H']
  if (level === '车系') return seriesOf(brand)
  if (level === '排量')
    return ownModels.filter((own) => own.brand === brand.name && own.series === path[0]).map(({ engine }) => engine)
  return choices[level ?? ''] ?? []
}
function codeOf(brand: Brand, path: readonly string[]) {
  const own = ownModels.find(({ brand: name, series }) => name === brand.name && series === path[0])
  return String(own?.place ?? [...path.join()].reduce((sum, letter) => (sum * 31 + letter.charCodeAt(0)) % 99_991, 12))
}

const find = ({ brandCode }: Params) =>
  brands.find((brand) => brand.brandCode === String(brandCode)) ?? refuse('没有这个品牌', 1001)
/** The brand's place in the parts catalogue. */
export const brandCodeOf = (name: string) => brands.find((brand) => brand.name === name)?.brandCode ?? ''

const byName = (name: unknown) => brands.find((brand) => brand.name === name) ?? refuse('没有这个品牌')

/** The parts-search service signs the firm in, and knows all cars as one tree. */
export function searchParts(path: string, { url, id }: Params, origin: string) {
  const leaf = (brand: Brand, series: string) => (name: string) => ({ name, key: codeOf(brand, [series, name]) })
  const answers: Record<string, () => unknown> = {
    getallautobrand: () =>
      brands.map(({ brandCode, name, acronym: alphabet }) => ({
        id: brandCode,
        name,
        alphabet,
        logo: brandPicture(origin, name),
      })),
    getautoselectbybrand() {
      const brand = find({ brandCode: id })
      return seriesOf(brand).map((name) => ({ name, items: choices.年款!.map(leaf(brand, name)) }))
    },
  }
  const data = path === 'loginPhone' ? { token: 'parts' } : answers[String(url)]?.()
  return { code: data ? '0' : '1001', msg: '', data }
}

export const models: Answers = {
  'mdqt/llq/article/brands/list': (_params, { origin }) =>
    brands.map(({ name, acronym, brandCode }) => ({ name, acronym, brandCode, img: brandPicture(origin, name) })),
  'mdqt/llq/carTypes/title/': ({ code }) => find({ brandCode: code }).levels.map((level) => `选择${level}`),
  'mdqt/llq/carTypes'(params) {
    const brand = find(params)
    const above = String(params.fullConditionPath ?? '')
    const path = above.split('/').slice(1)
    const names = below(brand, path)
    if (!names.length) return refuse('没有下级车型', 1002)
    return names.map((name) => ({
      name,
      level: path.length + 1,
      brandCode: brand.brandCode,
      fullConditionPath: `${above}/${name}`,
      ...(!below(brand, [...path, name]).length && { mcid: codeOf(brand, [...path, name]) }),
    }))
  },

  'lyBrand/list': ({ keyWord = '' }, { origin }) =>
    brands
      .filter((brand) => [brand.name, ...seriesOf(brand)].some((name) => name.includes(String(keyWord).trim())))
      .map(({ name, acronym }) => ({ name, firstchr: acronym, imgname: brandPicture(origin, name) })),
  'lyBrand/lyBrandLevel'({ brand: name, series, year, salesName, emissionStandard, steps }, { origin }) {
    const brand = byName(name)
    const level = Number(steps)
    if (level === 1) return seriesOf(brand).map((series) => ({ brand: name, series }))
    if (level === 2) return choices.年款!.map((year) => ({ brand: name, series, year }))
    if (level === 3)
      return choices.车型!.map((type) => ({
        brand: name,
        series,
        year,
        salesName: `${series} ${year}款 ${type}`,
        emissionStandard: Number(year) < 2020 ? '国五' : '国六',
      }))
    const place = Number(codeOf(brand, [series, year, salesName])) % vehicles.length
    const isUsual = readModel(vehicles[place]!).isManual === String(salesName).includes('手动')
    return {
      brand: name,
      series,
      year,
      emissionStandard,
      modelName: [name, series, year, salesName].join('/'),
      brandImg: brandPicture(origin, name),
      levelId: String(isUsual ? place : place + vehicles.length),
      vehicleConfig: { 品牌: name, 车系: series, 年款: year, 排放标准: emissionStandard },
    }
  },
  'lyBrand/brandImage': () => [],
}
