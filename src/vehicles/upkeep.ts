import type { Product, UpkeepCategory, UpkeepGroup, UpkeepReply } from '@/records/upkeep'

/** Groups with categories for which `careOf` reads more data. */
export const fluids = '油液水'
export const wear = '易损件'
const plain = (value: string): UpkeepCategory => ({ value, products: [] })
export const baseGroups: readonly UpkeepGroup[] = [
  { value: fluids, items: ['机油', '变速箱油'].map(plain) },
  { value: wear, items: ['机油滤清器', '空气滤清器', '空调滤清器', '燃油滤清器'].map(plain) },
]

const clips = '前雨刮接口卡扣'
export const wipers = '前雨刮片'
export const filters = ['油底壳垫', '空气滤清器', '自动变速箱滤清器', '燃油滤清器', '机油滤清器', '空调滤清器']

/** The groups that every car has, with those that the service has for this one. */
export function groupsOf(reply: UpkeepReply): UpkeepGroup[] {
  const known = Object.entries(reply).map(([value, entries]) => ({
    value,
    items: (entries ?? []).map(({ category, products }) => ({ value: category, products: products ?? [] })),
  }))
  const more = (name: string) => known.find(({ value }) => value === name)?.items ?? []
  const hold = more(wear).find(({ value }) => value === clips)?.products ?? []
  const worn = more(wear)
    .filter(({ value }) => value !== clips && !filters.includes(value))
    .map((item) => (item.value === wipers ? { ...item, products: [...item.products, ...hold] } : item))
  const [oils, parts] = baseGroups as [UpkeepGroup, UpkeepGroup]
  return [
    { ...oils, items: [...oils.items, ...more(fluids).filter(({ value }) => !/^(机油|变速箱油)$/.test(value))] },
    { ...parts, items: [...parts.items, ...worn] },
    ...known.filter(({ value, items }) => ![fluids, wear, '滤清器'].includes(value) && items.length),
  ]
}

/** The new names of old clips. */
const newClips: Record<string, string> = { H: 'G', B9: 'B8', B6: 'B7', B8: 'B6', B7: 'B5' }
export function clipOf({ category, spare5 = '' }: Product) {
  const renamed = category === wipers && newClips[spare5]
  return renamed ? `${spare5} (新款卡扣型号：${renamed})` : ''
}

/** The type of a gearbox and its number of gears, joined by "/". */
export function gearText(car: {
  transmissionType?: string | null
  transmissionDescription?: string | null
  dctType?: string | null
  gearNumber?: string | number | null
}) {
  const { transmissionType, transmissionDescription, dctType, gearNumber } = car
  const known = [transmissionType, transmissionDescription].filter(Boolean)
  const type = dctType ? `${known.join('/')}/${dctType}` : known.join('/')
  return [type, gearNumber].filter(Boolean).join('/')
}
export const pictureOf = (address?: string | null) => String(address ?? '').replace(/\\/g, '/')
