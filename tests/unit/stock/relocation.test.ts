import { expect, test } from 'vitest'
import { checksAfter, placeOfScan } from '@/stock/relocation/scans'

const desk = { isDraft: true, isLineOpen: false, goods: '', bin: '' }

test.each([
  ['goods come first', {}, 'goods'],
  ['then the bin they lie in', { goods: 'HC1' }, 'bin'],
  ['with a bin alone, the goods in it', { bin: 'A-01' }, 'goods'],
  ['with both, other goods', { goods: 'HC1', bin: 'A-01' }, 'goods'],
  ['an open line gets the bin it goes to', { isLineOpen: true }, 'line'],
  ['whatever stands in the fields', { isLineOpen: true, goods: 'HC1' }, 'line'],
  ['a checked bill takes nothing', { isDraft: false, goods: 'HC1' }, undefined],
  ['nor does its line', { isDraft: false, isLineOpen: true }, undefined],
])('a scan: %s', (_name, now, place) => {
  expect(placeOfScan({ ...desk, ...now })).toBe(place)
})

test.each([
  ['goods', { goods: 'HC1', bin: '' }, []],
  ['bin', { goods: 'HC1', bin: 'A-01' }, ['bin', 'goods']],
  ['bin', { goods: '', bin: 'A-01' }, ['bin']],
  ['goods', { goods: 'HC1', bin: 'A-01' }, ['goods']],
  ['bin', { goods: 'HC1', bin: '' }, []],
] as const)('after another text for the %s in %o it looks up %o', (changed, fields, checks) => {
  expect(checksAfter(changed, fields)).toEqual(checks)
})
