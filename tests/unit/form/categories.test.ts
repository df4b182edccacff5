import { expect, it } from 'vitest'
import {
  type Category,
  chosenCategory,
  findCategories,
  matching,
  placesOf,
  withUnchosen,
  withWhole,
} from '@/components/form/categories'

const node = (label: string, ...children: Category[]): Category => ({
  label,
  attributetype: label,
  attributecode: label,
  children,
})
const tree = [
  node('发动机', node('滤清器', node('机滤'), node('空滤')), node('点火', node('火花塞'))),
  node('油品'),
  node('底盘', node('滤芯架'), node('悬挂')),
]
const labels = (list?: Category[] | null): unknown[] =>
  (list ?? []).map(({ label, children }) => (children?.length ? [label, labels(children)] : label))

it('on two wheels keeps the entries that match, on three whole branches', () => {
  expect(labels(findCategories(tree, '滤', 2))).toEqual([
    ['发动机', [['滤清器', ['机滤', '空滤']]]],
    ['底盘', ['滤芯架']],
  ])
  expect(labels(findCategories(tree, '火花', 2))).toEqual([['发动机', [['点火', ['火花塞']]]]])
  expect(findCategories(tree, '底盘', 2)).toEqual([tree[2]])
  expect(findCategories(tree, '火花', 3)).toEqual([tree[0]])
  expect(findCategories(tree, '', 2)).toBe(tree)
})

it.each([
  [[0, 0, 1], 3, '空滤'],
  [[0, 0, 1], 2, '滤清器'],
  [[1, 0, 0], 3, '油品'],
  [[2, 1, 0], 3, '悬挂'],
])('takes the deepest entry of %j on %i wheels', (places, levels, label) => {
  expect(chosenCategory(tree, places, levels)?.label).toBe(label)
  expect(chosenCategory([], places, levels)).toBeUndefined()
})

it.each([
  [[1, 1, 0], '滤清器'],
  [[1, 0, 0], '发动机'],
  [[2, 0, 0], '油品'],
  [[0, 0, 0], ''],
])('can take the whole of a category: %j', (places, name) => {
  expect(chosenCategory(withWhole(tree), places, 3)?.attributetype).toBe(name)
})

it.each([
  ['火花', 3, '火花塞'],
  ['滤', 3, '请选择'],
  ['底盘', 2, '请选择'],
  ['滤清', 2, '滤清器'],
  ['空滤', 2, '请选择'],
  ['油', 3, '油品'],
])('takes nothing for "%s" on %i wheels but what it finds', (keyword, levels, label) => {
  const found = withUnchosen(findCategories(tree, keyword, levels), matching(keyword), levels)
  const places = placesOf(found, matching(keyword), levels) ?? []
  expect(chosenCategory(found, places, levels)?.label).toBe(label)
})
