import { expect, test, vi } from 'vitest'
import * as feedback from '@/runtime/feedback'
import { placeOfScan, useScanFields } from '@/stock/relocation/useScanFields'
import { connect } from '../connect.ts'

vi.mock('@/runtime/device/sound', () => ({ alarm: () => false }))

test('goods whose bin wasn’t scanned are named when others take their place', async () => {
  const { stock } = connect().world
  const [one, other] = stock.filter(({ comno }) => comno === '001').map(({ itemcode }) => itemcode)
  const toast = vi.spyOn(feedback, 'toast')
  const { scan, fields } = useScanFields(() => '001', vi.fn())
  for (const code of [one!, other!]) await scan(code)
  expect([fields, toast.mock.lastCall?.[0]]).toEqual([{ goods: other, bin: '' }, `${one}没有录入：没有扫描源仓位`])
})

test.each([
  ['goods come first', '', '', 'HC1', 'goods'],
  ['then the bin they lie in', 'HC1', '', 'A-01', 'bin'],
  ['the same label once more', 'HC1', '', 'HC1', 'goods'],
  ['with a bin alone, the goods in it', '', 'A-01', 'HC1', 'goods'],
  ['with both, other goods', 'HC1', 'A-01', 'HC2', 'goods'],
])('a scan: %s', (_name, goods, bin, code, place) => {
  expect(placeOfScan({ goods, bin }, code)).toBe(place)
})
