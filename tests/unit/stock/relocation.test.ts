import { expect, test } from 'vitest'
import { placeOfScan } from '@/stock/relocation/useScanFields'

test.each([
  ['goods come first', '', '', 'HC1', 'goods'],
  ['then the bin they lie in', 'HC1', '', 'A-01', 'bin'],
  ['the same label once more', 'HC1', '', 'HC1', 'goods'],
  ['with a bin alone, the goods in it', '', 'A-01', 'HC1', 'goods'],
  ['with both, other goods', 'HC1', 'A-01', 'HC2', 'goods'],
])('a scan: %s', (_name, goods, bin, code, place) => {
  expect(placeOfScan({ goods, bin }, code)).toBe(place)
})
