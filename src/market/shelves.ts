import { num } from '@/common/figures'
import { is } from '@/common/text'
import type { Tone } from '@/components/StateChip.vue'
import type { Bin, Shelf } from '@/records/selling'

const highest = (bins: readonly Bin[], field: 'binLine' | 'binColumn') =>
  Math.max(0, ...bins.map((bin) => num(bin[field])))
const lines = (bins: readonly Bin[]) =>
  [...new Set(bins.map(({ binLine }) => num(binLine)))].sort((one, other) => one - other)
export const sizeOf = (bins: readonly Bin[]) => ({ columns: highest(bins, 'binColumn'), layers: lines(bins).length })

/** The bins by layer, with undefined for missing ones. If two bins have the same place, the second is at the end. */
export const layersOf = (bins: readonly Bin[]) =>
  lines(bins).map((line) => {
    const layer = bins.filter(({ binLine }) => num(binLine) === line)
    const places = Array.from({ length: highest(bins, 'binColumn') }, (_, place) =>
      layer.find(({ binColumn }) => Number(binColumn) === place + 1),
    )
    return { line, places: [...places, ...layer.filter((bin) => !places.includes(bin))] }
  })

/** A new bin. Its code is unique, as it has the shelf, layer and column. */
function newBin({ locationCode }: Shelf, binLine: number, binColumn: number): Bin {
  const code = `${locationCode}-${binLine}-${binColumn}`
  return { binLine, binColumn, binCode: code, code }
}
export function newLayer(shelf: Shelf, bins: readonly Bin[]) {
  const line = highest(bins, 'binLine') + 1
  return Array.from({ length: sizeOf(bins).columns || 1 }, (_, place) => newBin(shelf, line, place + 1))
}
export function newColumn(shelf: Shelf, bins: readonly Bin[]) {
  const column = sizeOf(bins).columns + 1
  return lines(bins).map((line) => ({ ...newBin(shelf, line, column), name: '正常' }))
}

/** Undoes an addition: removes the whole layer or column with which this bin was added. */
export const withoutAdded = (added: readonly Bin[], { name, binLine, binColumn }: Bin) =>
  added.filter((bin) => (name ? bin.binColumn !== binColumn : bin.binLine !== binLine))

export const isOff = ({ status }: Bin) => is(status, -1)

const bands: readonly (readonly [most: number, tone: Tone])[] = [
  [25, 'info'],
  [50, 'good'],
  [75, 'warn'],
  [100, 'bad'],
]
/** How full a bin is, with a colour. Undefined for an impossible value. */
export function usageOf({ usedRate }: Bin) {
  const rate = Number(usedRate ?? 0)
  const tone = bands.find(([most]) => rate <= most)?.[1]
  return tone && { text: `${num(rate)}%`, tone }
}
