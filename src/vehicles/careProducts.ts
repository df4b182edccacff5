import { is } from '@/common/text'
import type { CareProduct, Product } from '@/records/upkeep'
import { clipOf, fluids, pictureOf, wear } from './upkeep'

const picturesOf = ({ imgs }: Product) =>
  String(imgs ?? '')
    .split(',')
    .filter(Boolean)
    .map(pictureOf)

/** A product that the service sends with its category. */
export const ofCategory = (product: Product): CareProduct => ({
  images: picturesOf(product),
  item_no: product.productNo,
  brand_name: product.brand,
  properties: [],
  dosageInt: [],
  specification: product.specification,
  models1: product.models || '',
  notes: product.notes,
  spare1: product.spare1,
  spare2: product.spare2,
  productId: product.productId || '',
  type: product.type || undefined,
  spare5: clipOf(product) || undefined,
  category: product.category || undefined,
})

/** A product that was found for a car, with the quantities that the car needs. */
export interface Fitted {
  lyProduct: Product
  lyCarProduct?: Pick<Product, 'spare1' | 'spare2' | 'spare3' | 'spare4'> | null
}
interface Texts {
  brand_name?: string
  series?: string
  dosage?: string[]
  properties: [name: string, value?: string][]
  properties2?: [name: string, value?: string][]
}
const named = (rows: Texts['properties'] = []) => rows.map(([name, value]) => ({ name, value: value || '--' }))

const ofCar = ({ lyProduct: product }: Fitted, place: number, texts: Texts): CareProduct => ({
  isdosage: true,
  aliasCodes: '',
  auto_params: [],
  auto_text: {},
  brand_name: texts.brand_name ?? '',
  desc: '',
  dosage: texts.dosage ?? '',
  dosageInt: '',
  images: picturesOf(product),
  is_virtual: '',
  item_id: place,
  item_no: product.productNo,
  osa_text: {},
  otherCodes: {},
  outerPartsNo: product.models,
  part_name: '',
  place: '',
  properties: named(texts.properties),
  series: texts.series ?? '',
  spart_name: '',
  status: '',
  properties2: named(texts.properties2),
  category: product.category || '',
  isShow: true,
  productId: product.productId || '',
})

export function engineOil(fitted: Fitted, place: number, grade: string) {
  const { lyProduct: oil, lyCarProduct: fill } = fitted
  const lines = (text?: string) => String(text ?? '').replace(/<br\s*\/?>/g, '\n')
  return ofCar(fitted, place, {
    brand_name: oil.models,
    series: oil.brand,
    dosage: [` 保养加注量(L) ${fill?.spare1 ?? ''}`, ...(grade ? [` 机油原厂规格 ${grade}`] : [])],
    properties: [
      ['机油等级：', oil.type],
      ['机油粘度：', oil.specification],
      ['机油分级：', oil.level],
    ],
    properties2: [
      ['产       品', lines(oil.spare1)],
      ['产品说明', lines(oil.spare2)],
      ['规格认证', lines(oil.spare3)],
      ['产品适用', lines(oil.spare4)],
    ],
  })
}

export function gearboxOil(fitted: Fitted, place: number) {
  const { lyProduct: oil, lyCarProduct: fill } = fitted
  // 3: it has no price of its own.
  const cost = (amount: string | undefined, unit: string) => (is(oil.spare3, 3) || !amount ? '' : amount + unit)
  return ofCar(fitted, place, {
    brand_name: oil.models,
    series: oil.brand,
    dosage: [
      `保养加注量(L)： ${fill?.spare1 ?? ''}`,
      `循环加注量(L)： ${fill?.spare2 ?? ''}`,
      `大修加注量(L)： ${fill?.spare3 ?? ''}`,
      `重力换油量(L)： ${fill?.spare4 ?? ''}`,
    ],
    properties: [
      ['车主建议售价：', cost(oil.spare1, '元/L')],
      ['工时费：', cost(oil.spare2, '元')],
    ],
  })
}

export const filter = (fitted: Fitted, place: number) =>
  ofCar(fitted, place, {
    brand_name: fitted.lyProduct.spare6,
    series: [fitted.lyProduct.brand, fitted.lyProduct.notes].filter(Boolean).join('-'),
    properties: [['规格：', fitted.lyProduct.specification]],
  })

// ---- texts for the card and the page of a product ----

const isNothing = (value: unknown) => typeof value === 'object' && value !== null
const textOf = (value: unknown) => (isNothing(value) ? '' : String(value ?? ''))

/** The lines of a value. Some values are JSON objects: each member is a line. */
export function linesOf(value: string): string[] {
  if (value === '{}') return []
  try {
    const members = Object.entries(JSON.parse(value) ?? {})
    if (/^\s*[[{]/.test(value) && members.length) return members.map(([name, text]) => `${name}:${text}`)
  } catch {}
  return [value]
}

interface CardRow {
  text: string
  /** Small, before the text. */
  label?: string
  /** The main row, beside which wrong data are reported. */
  isName?: true
}

/** The rows of a card. Which field is the name depends on the group and the category. */
export function cardRows(product: CareProduct, group: string, tab: string): CardRow[] {
  const { brand_name: brand, models1: models, series, category, type, spare5, specification, notes } = product
  const isFluid = group === fluids
  const isDrive = isFluid && ['分动箱差速器', '减速器'].includes(tab)
  const isOil = isFluid && ['机油', '变速箱油'].includes(tab)
  const isOtherFluid = isFluid && !isOil
  const isWiper = ['前雨刮片', '后雨刮片'].includes(tab)
  const isClip = ['前雨刮接口卡扣', '后雨刮接口卡扣'].includes(category ?? '')
  const hasSeries = textOf(series) && !['变速箱油', '制动液', '分动箱差速器'].includes(tab)

  const row = (shows: unknown, text?: string | null, label?: string): CardRow[] =>
    shows && text ? [{ text, ...(label && { label }) }] : []
  const name = (shows: unknown, value: unknown): CardRow[] =>
    shows && !isNothing(value) ? [{ text: textOf(value) || '--', isName: true }] : []
  const brandRow = (shows: unknown) => row(shows && !isNothing(brand), textOf(brand) || '--')

  return [
    ...row(isDrive || (group === wear && tab === '前雨刮片' && isClip), category),
    ...name(!isFluid, product.item_no),
    ...brandRow(!isFluid),
    ...name(isOtherFluid, models),
    ...name(isOil, brand),
    ...row(hasSeries, [textOf(series), category].filter(Boolean).join('-')),
    ...brandRow(isOtherFluid),
    ...product.properties.flatMap(({ name: label, value }) => [{ label, text: linesOf(value).join('\n') }]),
    ...row(isWiper, type),
    ...row(isWiper, spare5, '接口：'),
    ...row(isClip, textOf(models), '产品型号：'),
    ...row(true, textOf(specification)),
    ...row(true, notes),
    ...row(isDrive, product.spare1 ? `${product.spare1}元/L` : '--', '车主建议售价：'),
    ...row(isDrive, product.spare2 ? `${product.spare2}元` : '--', '工时费：'),
  ]
}

/** The product, for a report of wrong data. */
export const asReported = ({ item_no, series, brand_name, notes, outerPartsNo }: CareProduct) => ({
  id: item_no || '',
  brand: textOf(series) || textOf(brand_name),
  name: notes || outerPartsNo || '',
  code: '',
})

/** The texts of the page of a product. Oils have prices, other products the number of their brand. */
export function aboutProduct(product: CareProduct) {
  const { models1, brand_name, outerPartsNo, series, spare1, spare2, auto_params, properties, properties2 } = product
  const model = textOf(models1)
  const name = model || textOf(brand_name)
  return {
    name,
    number: model || outerPartsNo === name ? '' : outerPartsNo,
    lines: [
      model && spare1 && `车主建议售价：${spare1}元/L`,
      model && spare2 && `工时费：${spare2}元/L`,
      textOf(series),
      auto_params?.[0]?.param_texts?.[0]?.param_text,
    ].filter((line): line is string => Boolean(line)),
    facts: [
      ...properties.map(({ name, value }) => ({ name, value: linesOf(value).join('\n') })),
      ...(properties2 ?? []),
    ],
  }
}
