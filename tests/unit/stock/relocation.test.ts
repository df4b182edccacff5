import { expect, test } from 'vitest'
import { checksAfter, placeOfScan } from '@/stock/relocation/scans'

test.each([
  ['goods come first', '', '', 'HC1', 'goods'],
  ['then the bin they lie in', 'HC1', '', 'A-01', 'bin'],
  ['the same label once more', 'HC1', '', 'HC1', 'goods'],
  ['with a bin alone, the goods in it', '', 'A-01', 'HC1', 'goods'],
  ['with both, other goods', 'HC1', 'A-01', 'HC2', 'goods'],
])('a scan: %s', (_name, goods, bin, code, place) => {
  expect(placeOfScan({ goods, bin }, code)).toBe(place)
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
