import { expect, test } from 'vitest'
import { choice, dateKeys, type FilterRow } from '@/components/filter/rows'
import { placeOfOption, rowsToFilter, unlessZero } from '@/lists/rowsToFilter'

const states = [
  ['草稿', 0],
  ['已审核', 1],
  ['全部', ''],
] as const

test.each<[string, Partial<FilterRow>, object]>([
  ['nothing entered', { fieldValue: null }, {}],
  ['an emptied text', { fieldValue: '' }, {}],
  ['a text', { fieldValue: '宏达' }, { x: '宏达' }],
  ['a switch that is off', { fieldValue: false }, { x: false }],
  ['a shop', { fieldValue: '城南总店', comno: 'S01' }, { x: 'S01' }],
  ['a choice not made', choice(states), {}],
  ['a choice emptied by the backend', { ...choice(states), initialvalue: '' }, {}],
  ['the first option', choice(states, 0), { x: 0 }],
  ['a place given as text', { ...choice(states), initialvalue: '1' }, { x: 1 }],
  ['the option for all', choice(states, 2), {}],
  ['two days as one text', { fieldValue: '2024-01-01/2024-01-31' }, { x: '2024-01-01/2024-01-31' }],
  [
    'two days',
    { fieldValue: '2024-01-01/2024-01-31', keys: dateKeys('docdate') },
    { docdatestartTime: '2024-01-01', docdateendTime: '2024-01-31' },
  ],
  ['only a last day', { fieldValue: '/2024-01-31', keys: dateKeys('docdate') }, { docdateendTime: '2024-01-31' }],
])('%s', (_case, row, filter) => {
  expect(rowsToFilter([{ field: 'x', name: '', ...row }])).toEqual(filter)
})

test('a rule decides what its row adds, but not for a row without a value', () => {
  const rows: FilterRow[] = [
    { field: 'days', name: '', ...choice(states, 1) },
    { field: 'untouched', name: '', ...choice(states) },
    { field: 'approval', name: '', ...choice(states, 0) },
    { field: 'comno', name: '', fieldValue: '城南总店', comno: 'S01' },
    { field: 'empty', name: '', fieldValue: '' },
  ]
  const rules = {
    days: placeOfOption,
    untouched: placeOfOption,
    approval: unlessZero,
    comno: ({ comno }: FilterRow) => ({ comno, shopCode: comno }),
    empty: () => ({ empty: 1 }),
  }
  expect(rowsToFilter(rows, rules)).toEqual({ days: 1, comno: 'S01', shopCode: 'S01' })
})
