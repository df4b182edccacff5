import { $u, type CallName } from '@/api'
import { apiGo } from '@/api/gateway'
import type { Car, CarData } from '@/records/cars'
import type { CareProduct } from '@/records/upkeep'
import { config } from '@/settings'
import { engineOil, type Fitted, filter, gearboxOil } from './careProducts'
import { filters, fluids, gearText, pictureOf, wear, wipers } from './upkeep'

/** What a car's maker recommends, and the products that fit. */
export interface Care {
  facts: CareFact[]
  /** Without them those of the category stay. */
  products?: CareProduct[]
  /** Something more is known of it, but couldn't be had. */
  isPart?: boolean
}
export interface CareFact {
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

async function ask<Data>(method: string, args: object, http: 'get' | 'post' = 'post') {
  const reply = await apiGo.httpBot<Data>(config.context, { method, args }, http, '2')
  return reply ? reply.data : undefined
}
type Fields = Record<string, string | null | undefined>
const read = <Data = Fields>(name: CallName, params: object) =>
  $u.run<Data | null>(name, params, { unmasked: true, quiet: true })
const productsFor = (category: string, levelIds: readonly string[]) =>
  ask<Fitted[]>('lyBrand/getProductByLevelId', { category, levelIds })

/** The configurations that a car may have, by their ids. Nothing when they can't be had. */
export async function configurationsOf({ vin, levelId }: Car) {
  if (levelId) return [levelId]
  return vin ? ask<string[]>('lyBrand/getLevelIdByVin', { vin }) : []
}

interface Asked {
  ids: readonly string[]
  /** The car's configuration. */
  one: { levelId: string }
  /** Some know a car by its number. */
  known: { vin: string } | { levelId: string }
  tab: string
  /** Nothing comes back of what isn't known, and of what could not be had, which is noted. */
  look: <Data = Fields>(name: CallName, params: object) => Promise<Data | undefined>
}
type Way = (asked: Asked) => Promise<Care | undefined>

async function forEngine({ ids, one, tab, look }: Asked) {
  const [fitted, grades, fluid] = await Promise.all([
    productsFor(tab, ids),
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
  return fitted && { facts, products: fitted.map((entry, place) => engineOil(entry, place, grade)) }
}

interface GearboxFluid {
  specification?: string
  refilled?: string
  cyclicFilling?: string
  initialFill?: string
  jtxhList?: { jtxh: string; jtxhUrl?: string }[] | null
}
async function forGearbox({ ids, one, known, tab, look }: Asked) {
  const [fitted, lessons, box, fluid, car] = await Promise.all([
    productsFor(tab, ids),
    look('carvinLyBsx', known),
    look('carvinLyBsxModel', known),
    look<GearboxFluid>('epcTransmissionFluid', one),
    look<CarData>('carvinGetVehicleConfig', one),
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
  return fitted && { facts, products: fitted.map(gearboxOil) }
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
  const list = await look<Fields[]>('lyWiperGetWiper', one)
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
async function forFilter({ ids, tab }: Asked) {
  const fitted = await productsFor('滤清器', ids)
  const wanted = tab === '油底壳垫' ? '自动变速箱油底壳垫' : tab
  return fitted && { facts: [], products: fitted.filter(({ lyProduct }) => lyProduct.spare4 === wanted).map(filter) }
}

const ways: Record<string, Record<string, Way>> = {
  [fluids]: { 机油: forEngine, 变速箱油: forGearbox, 分动箱差速器: forDrive, 减速器: forReducer },
  [wear]: { ...Object.fromEntries(filters.map((name) => [name, forFilter])), [wipers]: forWipers },
}
/** Whether there is more to know of a category than its products. */
export const hasCare = (group: string, tab: string) => Boolean(ways[group]?.[tab])

/** Nothing when it could not be had. `ids` are those of the car's configurations. */
export async function careOf({ vin }: Car, ids: readonly string[], group: string, tab: string) {
  const one = { levelId: ids[0] ?? '' }
  let isPart = false
  async function look<Data>(name: CallName, params: object) {
    const reply = await read<Data>(name, params)
    isPart ||= !reply
    return reply?.data ?? undefined
  }
  const care = await ways[group]?.[tab]?.({ ids, one, known: vin ? { vin } : one, tab, look })
  return care && { ...care, isPart }
}

/** The configurations of a car, by what tells them apart. Nothing when they can't be had. */
export async function tellApart(ids: readonly string[]) {
  const replies = await Promise.all(ids.map((levelId) => read<CarData>('carvinGetVehicleConfig', { levelId })))
  if (!replies.every((reply) => reply?.data)) return undefined
  const cars = replies.map((reply) => reply?.data)
  const told = cars.map((car) => ({ 车型: car?.modelName ?? '', ...car?.vehicleConfig }) as Record<string, string>)
  const labels = [...new Set(told.flatMap((facts) => Object.keys(facts)))]
  const differing = labels.filter((label) => new Set(told.map((facts) => facts[label])).size > 1)
  return told.map((facts) =>
    ['车型', ...differing.filter((label) => label !== '车型')].map((label) => ({ label, value: facts[label] ?? '' })),
  )
}
