import { isCalled } from '@/common/text'
import type { TaskLine } from '@/records/warehouse'

/** Where a shop wants the bin and the goods to be scanned, either may come first. */
interface Pair {
  bin: string
  goods: string
  /** Some goods were found in this bin: more may follow from it. */
  isOld: boolean
}
export const unpaired: Pair = { bin: '', goods: '', isOld: false }

type Place = Pick<TaskLine, 'bin' | 'itemcode' | 'fcode'>
export const isGoods = (code: string) => (line: Place) => isCalled(line.itemcode, code) || isCalled(line.fcode, code)

/** What a scan makes of the pair, with the lines that it means once both are there; or why it means nothing. */
export function pairUp(pair: Pair, code: string, lines: readonly Place[]) {
  const isBin = lines.some((line) => isCalled(line.bin, code))
  if (!isBin && !lines.some(isGoods(code)))
    return {
      pair,
      refusal: pair.goods
        ? `该拣货单，在${code}仓位无相关商品，请移除！`
        : `${code}：该商品不在拣货商品列表中，请移除！`,
    }
  const { bin, goods } = isBin ? { ...pair, bin: code } : { ...pair, goods: code }
  if (!bin || !goods) return { pair: { bin, goods, isOld: false } }
  const isMeant = (line: Place) => isCalled(line.bin, bin) && isGoods(goods)(line)
  if (lines.some(isMeant)) return { pair: { bin, goods: '', isOld: true }, isMeant }
  // They lie elsewhere, and their bin comes next.
  if (pair.isOld && !isBin) return { pair: { ...unpaired, goods } }
  // One of them was wrong, or the label between them torn: the next scan takes its place. Goods that were refused are
  // scanned again in their bin, and would count twice.
  return { pair: { bin, goods: isBin ? goods : '', isOld: false }, refusal: `${bin}仓位,无${goods}商品，请移除！` }
}
