import { expect, test } from 'vitest'
import { checksAfter, placeOfScan } from '@/stock/relocation/scans'

test.each([
  ['goods come first', '', '', 'goods'],
  ['then the bin they lie in', 'HC1', '', 'bin'],
  ['with a bin alone, the goods in it', '', 'A-01', 'goods'],
  ['with both, other goods', 'HC1', 'A-01', 'goods'],
])('a scan: %s', (_name, goods, bin, place) => {
  expect(placeOfScan({ goods, bin })).toBe(place)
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
