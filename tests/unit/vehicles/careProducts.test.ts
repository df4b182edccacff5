import { expect, test } from 'vitest'
import type { CareProduct, Product } from '@/records/upkeep'
import { aboutProduct, cardRows, engineOil, filter, gearboxOil, linesOf, ofCategory } from '@/vehicles/careProducts'

const told = (product: CareProduct, group: string, tab: string) =>
  cardRows(product, group, tab).map(({ label = '', text, isName }) => (isName ? `[${text}]` : label + text))
const fitted = (lyProduct: Product) => ({ lyProduct, lyCarProduct: { spare1: '4.5' } })

const wiper = { productNo: 'W1', brand: '恒骁', category: '前雨刮片', type: '无骨', spare5: 'B9' }
const clip = { productNo: 'K1', category: '前雨刮接口卡扣', models: 'K' }
const oil = { models: 'S7', brand: '恒骁', category: '机油', type: 'SP', specification: '5W-30' }
const gear = { models: 'D4', brand: '睿川', category: '减速器', spare1: '96' }
test.each<[string, string, CareProduct, string[]]>([
  [
    '油液水',
    '机油',
    engineOil(fitted(oil), 0, ''),
    ['[S7]', '恒骁-机油', '机油等级：SP', '机油粘度：5W-30', '机油分级：--'],
  ],
  [
    '油液水',
    '变速箱油',
    gearboxOil(fitted({ models: 'A6', brand: '恒骁', spare1: '88', spare2: '200' }), 0),
    ['[A6]', '车主建议售价：88元/L', '工时费：200元'],
  ],
  [
    '油液水',
    '变速箱油',
    gearboxOil(fitted({ spare1: '88', spare2: '200', spare3: '3' }), 0),
    ['[--]', '车主建议售价：--', '工时费：--'],
  ],
  ['油液水', '减速器', ofCategory(gear), ['减速器', '[D4]', '睿川', '车主建议售价：96元/L', '工时费：--']],
  ['油液水', '防冻液', ofCategory({ models: 'F', brand: '睿川', notes: '长效' }), ['[F]', '睿川', '长效']],
  [
    '易损件',
    '机油滤清器',
    filter(fitted({ productNo: 'L1', spare6: '安驭', brand: 'A', notes: '加强', category: '机油滤清器' }), 0),
    ['[L1]', '安驭', 'A-加强-机油滤清器', '规格：--'],
  ],
  ['易损件', '前雨刮片', ofCategory(wiper), ['[W1]', '恒骁', '无骨', '接口：B9 (新款卡扣型号：B8)']],
  ['易损件', '前雨刮片', ofCategory(clip), ['前雨刮接口卡扣', '[K1]', '--', '产品型号：K']],
  ['底盘件', '前减震器', { images: [], properties: [], brand_name: {} }, ['[--]']],
])('a card of %s, %s', (group, tab, product, rows) => expect(told(product, group, tab)).toEqual(rows))

test('a value may be an object written as text', () => {
  const values = ['{"排量":"1.5L","年款":"2021"}', '["A"]', '{}', '1.5', 'SP', '{"']
  expect(values.map(linesOf)).toEqual([['排量:1.5L', '年款:2021'], ['0:A'], [], ['1.5'], ['SP'], ['{"']])
})

test('the page of an oil tells what its maker says, line by line', () => {
  const { name, number, facts } = aboutProduct(engineOil(fitted({ ...oil, spare1: 'S7<br>4L' }), 0, 'SP'))
  expect([name, number]).toEqual(['S7', ''])
  expect(facts.at(3)).toEqual({ name: '产       品', value: 'S7\n4L' })
})
