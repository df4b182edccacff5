import { num } from '@/common/figures'
import { is } from '@/common/text'
import type { Tone } from '@/components/StateChip.vue'
import type { Bin, Shelf } from '@/records/selling'

/** The bins of one shelf, as they stand in the room. */

const highest = (bins: readonly Bin[], field: 'binLine' | 'binColumn') =>
  Math.max(0, ...bins.map((bin) => num(bin[field])))
const lines = (bins: readonly Bin[]) =>
  [...new Set(bins.map(({ binLine }) => num(binLine)))].sort((one, other) => one - other)
export const sizeOf = (bins: readonly Bin[]) => ({ columns: highest(bins, 'binColumn'), layers: lines(bins).length })

/** Layer by layer, with a gap where there is no bin. Two of one place stand side by side: each can hold goods. */
export const layersOf = (bins: readonly Bin[]) =>
  lines(bins).map((line) => {
    const layer = bins.filter(({ binLine }) => num(binLine) === line)
    const places = Array.from({ length: highest(bins, 'binColumn') }, (_, place) =>
      layer.find(({ binColumn }) => Number(binColumn) === place + 1),
    )
    return { line, places: [...places, ...layer.filter((bin) => !places.includes(bin))] }
  })

/** No other bin ever had or will have its code. */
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

/** Those that were added, without the column or the layer that one of them came with. */
export const withoutAdded = (added: readonly Bin[], { name, binLine, binColumn }: Bin) =>
  added.filter((bin) => (name ? bin.binColumn !== binColumn : bin.binLine !== binLine))

export const isOff = ({ status }: Bin) => is(status, -1)

const bands: readonly (readonly [most: number, tone: Tone])[] = [
  [25, 'info'],
  [50, 'good'],
  [75, 'warn'],
  [100, 'bad'],
]
/** How full it is; nothing when that can't be. */
export function usageOf({ usedRate }: Bin) {
  const rate = Number(usedRate ?? 0)
  const tone = bands.find(([most]) => rate <= most)?.[1]
  return tone && { text: `${num(rate)}%`, tone }
}
