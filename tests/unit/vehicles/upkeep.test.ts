import { expect, test } from 'vitest'
import { clipOf, gearText, groupsOf } from '@/vehicles/upkeep'

test('the groups of a car add what is known of it to those that every car has', () => {
  const [a, b] = [{ productNo: 'A' }, { productNo: 'B' }]
  const groups = groupsOf({
    油液水: [{ category: '机油' }, { category: '刹车油', products: [a] }],
    易损件: [
      { category: '前雨刮接口卡扣', products: [b] },
      { category: '前雨刮片', products: [a] },
      { category: '机油滤清器', products: [a] },
    ],
    滤清器: [{ category: '机油滤清器' }],
    空: [],
  })
  expect(groups.map(({ value, items }) => [value, items.map((item) => item.value).join()])).toEqual([
    ['油液水', '机油,变速箱油,刹车油'],
    ['易损件', '机油滤清器,空气滤清器,空调滤清器,燃油滤清器,前雨刮片'],
  ])
  expect(groups[1]?.items[4]?.products).toEqual([a, b])
})

test.each([
  [{ transmissionType: '自动', gearNumber: 8 }, '自动/8'],
  [{ dctType: 'DCT', gearNumber: '7' }, '/DCT/7'],
  [{ transmissionType: 'T', transmissionDescription: 'D', dctType: 'C' }, 'T/D/C'],
  [{ gearNumber: 6 }, '6'],
  [{}, ''],
])('gears %j', (car, text) => expect(gearText(car)).toBe(text))

test('only front wipers have clips with new names', () => {
  expect(clipOf({ category: '前雨刮片', spare5: 'B9' })).toBe('B9 (新款卡扣型号：B8)')
  expect([clipOf({ category: '后雨刮片', spare5: 'B9' }), clipOf({ category: '前雨刮片', spare5: 'X' })]).toEqual([
    '',
    '',
  ])
})
