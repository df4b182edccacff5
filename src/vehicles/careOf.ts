import { $u, type Asks, type CallName, isAnswered, type RawReply, type Reply } from '@/api'
import { apiGo } from '@/api/gateway'
import type { AnswerOf } from '@/api/request'
import type { Car } from '@/records/cars'
import type { CareProduct } from '@/records/upkeep'
import { config } from '@/settings'
import { engineOil, type Fitted, filter, gearboxOil } from './careProducts'
import { filters, fluids, gearText, pictureOf, wear, wipers } from './upkeep'

/** What a car's maker recommends, and the products that fit. */
export interface Care {
  facts: CareFact[]
  /** Without them those of the category stay. */
  products?: CareProduct[]
  /** Of some of it nothing came. */
  isPart?: boolean
  /** Because it couldn't be had. */
  isLost?: boolean
}
interface CareFact {
  label: string
  value?: string
  /** Pictures that belong to it; some are missing. */
  pictures?: CarePicture[]
}
export interface CarePicture {
  name: string
  address: string
  /** Where it is shown: a place of the car needs the whole screen, a connector only a look, a lesson its page. */
  kind: 'place' | 'connector' | 'lesson'
}

/** What a service tells; null when it knows nothing, and undefined when it couldn't be asked. */
type Told<Data> = Promise<Data | null | undefined>

async function ask<Data>(method: string, args: object, http: 'get' | 'post' = 'post'): Told<Data> {
  const reply = await apiGo.httpBot<Data>(config.context, { method, args }, http, '2')
  return reply ? reply.data : reply === null ? null : undefined
}
type Fields<Name extends string> = Partial<Record<Name, string | null>>
interface GearboxFluid {
  specification?: string
  refilled?: string
  cyclicFilling?: string
  initialFill?: string
  jtxhList?: { jtxh: string; jtxhUrl?: string }[] | null
}
interface ByConfiguration {
  levelId: string
}
type ByCar = { vin: string } | ByConfiguration
declare module '@/api/request' {
  interface Replies {
    epcEngineFluid: Reply<Fields<'grade' | 'ranges' | 'specification' | 'refilled'> | null>
    epcTransmissionFluid: Reply<GearboxFluid | null>
    carvinLyBsx: Reply<Fields<'bsx_xhji' | 'bsx_zlf'> | null>
    carvinLyBsxModel: Reply<Fields<'transmissionModel'> | null>
    carvinLyOil: Reply<Fields<'fdxfywz' | 'qcfyoil' | 'hcjywz'> | null>
    lyBrandFdxcsq: Reply<Fields<
      'driveMode' | 'fenDongXiang' | 'fenDongXiangZhu' | 'qianChaSu' | 'qianChaSuJiaZhu' | 'houChaSu' | 'houChaSuJiaZhu'
    > | null>
    reductionDrivegetOne: Reply<Fields<'qjsqoil' | 'qjsqhyoilImg' | 'hjsqoil' | 'hjsqhyoilImg'> | null>
    lyWiperGetWiper: Reply<
      Fields<'productCategoryName' | 'wiperInterface' | 'mainWiperSize' | 'auxiliaryWiperSize'>[] | null
    >
  }
  interface Requests
    extends Record<
        'epcEngineFluid' | 'epcTransmissionFluid' | 'reductionDrivegetOne' | 'lyWiperGetWiper',
        ByConfiguration
      >,
      Record<'carvinLyBsx' | 'carvinLyBsxModel' | 'carvinLyOil', ByCar> {
    lyBrandFdxcsq: { levelIds: readonly string[] }
  }
}
type DataOf<Name> = NonNullable<AnswerOf<Name>['data']>
async function read<Name extends CallName>(name: Name, params: Asks<Name>): Told<DataOf<Name>> {
  try {
    const { code, data } = await $u.api(name, params, { unmasked: true, quiet: true })
    return code === 0 ? data : null
  } catch (failure) {
    return isAnswered(failure as RawReply | undefined) ? null : undefined
  }
}

/** The configurations that a car may have, by their ids. Nothing when they can't be had. */
export async function configurationsOf({ vin, levelId }: Car) {
  if (levelId) return [levelId]
  const ids = vin ? await ask<string[]>('lyBrand/getLevelIdByVin', { vin }) : []
  return ids === null ? [] : ids
}

interface Asked {
  ids: readonly string[]
  /** The car's configuration. */
  one: ByConfiguration
  /** Some know a car by its number. */
  known: ByCar
  tab: string
  /** Nothing comes back of what isn't known, or could not be had: it is noted. */
  look: <Name extends CallName>(name: Name, params: Asks<Name>) => Promise<DataOf<Name> | undefined>
  fitting: (category: string) => Promise<Fitted[] | undefined>
}
type Way = (asked: Asked) => Promise<Care>

async function forEngine({ ids, one, tab, look, fitting }: Asked) {
  const [fitted, grades, fluid] = await Promise.all([
    fitting(tab),
    ask<{ Grade?: string }[]>('lyBrand/liYEngineOilQuery', { levelids: ids.join() }, 'get'),
    look('epcEngineFluid', one),
  ])
  const grade = grades?.length === 0 ? '//' : (grades?.[0]?.Grade ?? '')
  const facts = fluid
    ? [
        { label: '机油原厂规格：', value: fluid.grade ?? '' },
        { label: '原厂粘度要求：', value: `${fluid.ranges ?? ''}${fluid.specification ?? ''}` },
        { label: '保养加注量(L)：', value: fluid.refilled ?? '' },
      ]
    : []
  return { facts, products: fitted?.map((entry, place) => engineOil(entry, place, grade)) }
}

async function forGearbox({ one, known, tab, look, fitting }: Asked) {
  const [fitted, lessons, box, fluid, car] = await Promise.all([
    fitting(tab),
    look('carvinLyBsx', known),
    look('carvinLyBsxModel', known),
    look('epcTransmissionFluid', one),
    look('carvinGetVehicleConfig', one),
  ])
  const lesson = (name: string, address?: string | null): CarePicture => ({
    name,
    address: pictureOf(address),
    kind: 'lesson',
  })
  const facts: CareFact[] = [
    { label: '类型/档位：', value: (car && gearText(car)) || '--' },
    {
      label: '波箱型号：',
      value: box?.transmissionModel ?? '',
      pictures: [lesson('机器换油', lessons?.bsx_xhji), lesson('重力换油', lessons?.bsx_zlf)],
    },
  ]
  if (fluid) {
    const { refilled, cyclicFilling, initialFill, jtxhList } = fluid
    const amounts = Object.entries({ 保养: refilled, 循环: cyclicFilling, 大修: initialFill })
    const fill = amounts.flatMap(([name, amount]) => (amount ? [name + amount] : [])).join('，')
    const connectors = (jtxhList ?? []).map(
      ({ jtxh: name, jtxhUrl }): CarePicture => ({ name, address: pictureOf(jtxhUrl), kind: 'connector' }),
    )
    facts.push(
      { label: '原厂油品规格：', value: fluid.specification ?? '' },
      { label: '加注量(L)：', value: fill },
      { label: '接头型号：', pictures: connectors },
    )
  }
  return { facts, products: fitted?.map(gearboxOil) }
}

const placed = (label: string, value?: string | null, address?: string | null): CareFact => ({
  label,
  value: value ?? '',
  pictures: [{ name: '位置', address: pictureOf(address), kind: 'place' }],
})
async function forDrive({ ids, known, look }: Asked) {
  const [box, places] = await Promise.all([look('lyBrandFdxcsq', { levelIds: ids }), look('carvinLyOil', known)])
  const facts = box
    ? [
        { label: '驱动形式：', value: box.driveMode ?? '' },
        { label: '分动箱：', value: box.fenDongXiang ?? '' },
        placed('分动箱换油量：', box.fenDongXiangZhu, places?.fdxfywz),
        { label: '前差速器：', value: box.qianChaSu ?? '' },
        placed('前差换油量：', box.qianChaSuJiaZhu, places?.qcfyoil),
        { label: '后差速器：', value: box.houChaSu ?? '' },
        placed('后差换油量：', box.houChaSuJiaZhu, places?.hcjywz),
      ]
    : []
  return { facts }
}
async function forReducer({ one, look }: Asked) {
  const gear = await look('reductionDrivegetOne', one)
  const facts = gear
    ? [
        placed('前减速器换油量：', gear.qjsqoil, gear.qjsqhyoilImg),
        placed('后减速器换油量：', gear.hjsqoil, gear.hjsqhyoilImg),
      ]
    : []
  return { facts }
}
async function forWipers({ one, look }: Asked) {
  const list = await look('lyWiperGetWiper', one)
  const find = (name: string) => list?.find(({ productCategoryName }) => productCategoryName === name)
  const [front, rear] = [find('前雨刮片'), find('后雨刮片')]
  const pair = (one?: string | null, other?: string | null) => `${one || '--'} / ${other || '--'}`
  const facts = list
    ? [
        { label: '前/后\u2003雨刮片\u2003雨刮臂接口：', value: pair(front?.wiperInterface, rear?.wiperInterface) },
        { label: '前：主/副(英寸)：', value: pair(front?.mainWiperSize, front?.auxiliaryWiperSize) },
        { label: '后：主/副(英寸)：', value: pair(rear?.mainWiperSize, rear?.auxiliaryWiperSize) },
      ]
    : []
  return { facts }
}
async function forFilter({ tab, fitting }: Asked) {
  const fitted = await fitting('滤清器')
  const wanted = tab === '油底壳垫' ? '自动变速箱油底壳垫' : tab
  return { facts: [], products: fitted?.filter(({ lyProduct }) => lyProduct.spare4 === wanted).map(filter) }
}

const ways: Record<string, Record<string, Way>> = {
  [fluids]: { 机油: forEngine, 变速箱油: forGearbox, 分动箱差速器: forDrive, 减速器: forReducer },
  [wear]: { ...Object.fromEntries(filters.map((name) => [name, forFilter])), [wipers]: forWipers },
}
/** Whether there is more to know of a category than its products. */
export const hasCare = (group: string, tab: string) => Boolean(ways[group]?.[tab])

/** Of a category that has any. `ids` are those of the car's configurations. */
export async function careOf({ vin }: Car, ids: readonly string[], group: string, tab: string): Promise<Care> {
  const one = { levelId: ids[0] ?? '' }
  const missing = new Set<null | undefined>()
  async function note<Data>(told: Told<Data>) {
    const data = await told
    if (data) return data
    missing.add(data as null | undefined)
    return undefined
  }
  const care = await ways[group]![tab]!({
    ids,
    one,
    known: vin ? { vin } : one,
    tab,
    look: (name, params) => note(read(name, params)),
    fitting: (category) => note(ask('lyBrand/getProductByLevelId', { category, levelIds: ids })),
  })
  return { ...care, isPart: missing.size > 0, isLost: missing.has(undefined) }
}

export interface ToldApart {
  id: string
  facts: { label: string; value: string }[]
}
/** The configurations of a car, by what tells them apart; of those that say the same only one. Nothing when they can't be had. */
export async function tellApart(ids: readonly string[]): Promise<ToldApart[] | undefined> {
  const cars = await Promise.all(ids.map((levelId) => read('carvinGetVehicleConfig', { levelId })))
  if (cars.includes(undefined)) return undefined
  const told = cars.map((car) => ({ 车型: car?.modelName ?? '', ...car?.vehicleConfig }) as Record<string, string>)
  const labels = [...new Set(told.flatMap((facts) => Object.keys(facts)))]
  const differing = labels.filter((label) => label !== '车型' && new Set(told.map((facts) => facts[label])).size > 1)
  const apart = new Map<string, ToldApart>()
  told.forEach((known, place) => {
    const facts = ['车型', ...differing].map((label) => ({ label, value: known[label] ?? '' }))
    const text = JSON.stringify(facts)
    if (!apart.has(text)) apart.set(text, { id: ids[place]!, facts })
  })
  return [...apart.values()]
}
