/** Goods go from bin to bin with a scanner in hand: goods first, then the bin they lie in, then the one they go to. */

interface Fields {
  goods: string
  bin: string
}
/** Where a scan belongs, while no line is open. Some scanners read a label twice. */
export const placeOfScan = ({ goods, bin }: Fields, code: string): keyof Fields =>
  goods && !bin && code !== goods ? 'bin' : 'goods'

/** What is looked up once a field has another text: whether there is such a bin, then whether the goods lie in it. */
export function checksAfter(changed: keyof Fields, { goods, bin }: Fields): (keyof Fields)[] {
  if (!bin) return []
  const checks: (keyof Fields)[] = changed === 'bin' ? ['bin'] : []
  return goods ? [...checks, 'goods'] : checks
}
