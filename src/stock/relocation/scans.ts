/** Goods go from bin to bin with a scanner in hand: goods first, then the bin they lie in, then the one they go to. */

interface Fields {
  goods: string
  bin: string
}
/** The page at the moment of a scan. */
interface Desk extends Fields {
  isDraft: boolean
  /** The form of a line is open. */
  isLineOpen: boolean
}

/** Where a scan belongs; nowhere on a bill that can't be changed. */
export function placeOfScan({ isDraft, isLineOpen, goods, bin }: Desk) {
  if (!isDraft) return undefined
  if (isLineOpen) return 'line'
  return goods && !bin ? 'bin' : 'goods'
}

/** What is looked up once a field has another text: whether there is such a bin, then whether the goods lie in it. */
export function checksAfter(changed: keyof Fields, { goods, bin }: Fields): (keyof Fields)[] {
  if (!bin) return []
  const checks: (keyof Fields)[] = changed === 'bin' ? ['bin'] : []
  return goods ? [...checks, 'goods'] : checks
}
