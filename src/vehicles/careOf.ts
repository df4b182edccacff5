import { $u, type CallName } from '@/api'
import { apiGo } from '@/api/gateway'
import type { Car, CarData } from '@/records/cars'
import type { Product } from '@/records/upkeep'
import { config } from '@/settings'
import { fluids, gearText, pictureOf, wear } from './upkeep'

/** What a car's maker recommends, and the products that fit. */
export interface Care {
  facts: { label: string; value: string; picture?: string }[]
  /** Without them those that are known already stay. */
  products?: Product[]
}

async function ask<Data>(method: string, args: object, http: 'get' | 'post' = 'post') {
  const reply = await apiGo.httpBot<Data>(config.context, { method, args }, http, '2')
  return reply ? reply.data : undefined
}
type Fields = Record<string, string | undefined>
async function read<Data = Fields>(name: CallName, params: object) {
  return (await $u.run<Data | null>(name, params, { unmasked: true, quiet: true }))?.data ?? undefined
}

interface Entry {
  lyProduct: Product
}
const productsFor = (category: string, levelIds: string[]) =>
  ask<Entry[]>('lyBrand/getProductByLevelId', { category, levelIds })

const filters = ['油底壳垫', '空气滤清器', '自动变速箱滤清器', '燃油滤清器', '机油滤清器', '空调滤清器']

/** Nothing when it could not be had. */
export async function careOf({ vin, levelId }: Car, group: string, tab: string): Promise<Care | undefined> {
  const isAsked =
    (group === fluids && /^(机油|变速箱油|分动箱差速器|减速器)$/.test(tab)) ||
    (group === wear && (filters.includes(tab) || tab === '前雨刮片'))
  if (!isAsked || !(vin || levelId)) return { facts: [] }
  const ids = vin ? await ask<string[]>('lyBrand/getLevelIdByVin', { vin }) : [levelId]
  if (!ids) return undefined
  const one = { levelId: ids[0] ?? '' }
  const known = vin ? { vin } : one

  if (tab === '机油') {
    const [entries, oil = {}] = await Promise.all([productsFor(tab, ids), read('epcEngineFluid', one)])
    return (
      entries && {
        facts: [
          { label: '机油原厂规格：', value: oil.grade ?? '' },
          { label: '原厂粘度要求：', value: `${oil.ranges ?? ''}${oil.specification ?? ''}` },
          { label: '保养加注量(L)：', value: oil.refilled ?? '' },
        ],
        products: entries.map(({ lyProduct }) => lyProduct),
      }
    )
  }
  if (tab === '变速箱油') {
    const [entries, ways = {}, box = {}, oil = {}, gears] = await Promise.all([
      productsFor(tab, ids),
      read('carvinLyBsx', known),
      read('carvinLyBsxModel', known),
      read('epcTransmissionFluid', one),
      read<CarData>('carvinGetVehicleConfig', one),
    ])
    const amounts = [
      ['保养', oil.refilled],
      ['循环', oil.cyclicFilling],
      ['大修', oil.initialFill],
    ]
    return (
      entries && {
        facts: [
          { label: '类型/档位：', value: gears ? gearText(gears) : '' },
          { label: '波箱型号：', value: box.transmissionModel ?? '' },
          { label: '机器换油', value: '查看', picture: pictureOf(ways.bsx_xhji) },
          { label: '重力换油', value: '查看', picture: pictureOf(ways.bsx_zlf) },
          { label: '原厂油品规格：', value: oil.specification ?? '' },
          {
            label: '加注量(L)：',
            value: amounts.flatMap(([name, amount]) => (amount ? [`${name}${amount}`] : [])).join('，'),
          },
        ],
        products: entries.map(({ lyProduct }) => lyProduct),
      }
    )
  }
  if (tab === '分动箱差速器') {
    const [box, places = {}] = await Promise.all([read('lyBrandFdxcsq', { levelIds: ids }), read('carvinLyOil', known)])
    return (
      box && {
        facts: [
          { label: '驱动形式：', value: box.driveMode ?? '' },
          { label: '分动箱：', value: box.fenDongXiang ?? '' },
          { label: '分动箱换油量：', value: box.fenDongXiangZhu ?? '', picture: pictureOf(places.fdxfywz) },
          { label: '前差速器：', value: box.qianChaSu ?? '' },
          { label: '前差换油量：', value: box.qianChaSuJiaZhu ?? '', picture: pictureOf(places.qcfyoil) },
          { label: '后差速器：', value: box.houChaSu ?? '' },
          { label: '后差换油量：', value: box.houChaSuJiaZhu ?? '', picture: pictureOf(places.hcjywz) },
        ],
      }
    )
  }
  if (tab === '减速器') {
    const gear = await read('reductionDrivegetOne', one)
    return (
      gear && {
        facts: [
          { label: '前减速器换油量：', value: gear.qjsqoil ?? '', picture: pictureOf(gear.qjsqhyoilImg) },
          { label: '后减速器换油量：', value: gear.hjsqoil ?? '', picture: pictureOf(gear.hjsqhyoilImg) },
        ],
      }
    )
  }
  if (tab === '前雨刮片') {
    const list = await read<Fields[]>('lyWiperGetWiper', one)
    const find = (name: string) => list?.find(({ productCategoryName }) => productCategoryName === name) ?? {}
    const [front, rear] = [find('前雨刮片'), find('后雨刮片')]
    const pair = (left?: string, right?: string) => `${left || '--'} / ${right || '--'}`
    return (
      list && {
        facts: [
          { label: '前/后 雨刮片 雨刮臂接口：', value: pair(front.wiperInterface, rear.wiperInterface) },
          { label: '前：主/副(英寸)：', value: pair(front.mainWiperSize, front.auxiliaryWiperSize) },
          { label: '后：主/副(英寸)：', value: pair(rear.mainWiperSize, rear.auxiliaryWiperSize) },
        ],
      }
    )
  }
  const entries = await productsFor('滤清器', ids)
  const wanted = tab === '油底壳垫' ? '自动变速箱油底壳垫' : tab
  return (
    entries && {
      facts: [],
      products: entries.map(({ lyProduct }) => lyProduct).filter(({ spare4 }) => spare4 === wanted),
    }
  )
}
