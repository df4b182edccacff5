import { expect, test } from 'vitest'
import { layersOf, newColumn, newLayer, usageOf, withoutAdded } from '@/market/shelves'
import type { Bin } from '@/records/selling'

const shelf = { locationCode: 'K1', locationName: '前架' }
const bins = (...codes: string[]): Bin[] =>
  codes.map((binCode) => {
    const [binLine, binColumn] = binCode.split('-').slice(1).map(Number) as [number, number]
    return { binCode, binLine, binColumn }
  })
const drawn = (of: Bin[]) => layersOf(of).map(({ places }) => places.map((bin) => bin?.binCode ?? ''))

test('a shelf is drawn as it stands in the room, whatever the order in which its bins come', () => {
  expect(drawn(bins('K1-3-1', 'K1-1-3', 'K1-1-1', 'K1-1-1'))).toEqual([
    ['K1-1-1', '', 'K1-1-3', 'K1-1-1'],
    ['K1-3-1', '', ''],
  ])
})

test.each([
  { there: [], layer: ['K1-1-1'], column: [] },
  { there: ['K1-1-1', 'K1-1-2'], layer: ['K1-2-1', 'K1-2-2'], column: ['K1-1-3'] },
  // One layer was left out, and the others are of different length.
  { there: ['K1-1-1', 'K1-3-1', 'K1-3-2'], layer: ['K1-4-1', 'K1-4-2'], column: ['K1-1-3', 'K1-3-3'] },
])('what is added to $there has codes of its own', ({ there, layer, column }) => {
  expect(newLayer(shelf, bins(...there)).map(({ binCode }) => binCode)).toEqual(layer)
  expect(newColumn(shelf, bins(...there)).map(({ binCode }) => binCode)).toEqual(column)
})

test('a column or a layer that was added goes as a whole, and leaves the other', () => {
  const stored = bins('K1-1-1', 'K1-2-1')
  const column = newColumn(shelf, stored)
  const layer = newLayer(shelf, [...stored, ...column])
  const added = [...column, ...layer]
  expect(withoutAdded(added, layer[0]!)).toEqual(column)
  expect(withoutAdded(added, column[0]!).map(({ binCode }) => binCode)).toEqual(['K1-3-1'])
})

test.each([
  [undefined, '0%', 'info'],
  [25, '25%', 'info'],
  ['50', '50%', 'good'],
  [75.5, '75.5%', 'bad'],
  [101, undefined, undefined],
  ['?', undefined, undefined],
])('a bin that is %s percent full says %s', (usedRate, text, tone) => {
  expect(usageOf({ ...bins('K1-1-1')[0]!, usedRate })).toEqual(text && { text, tone })
})
