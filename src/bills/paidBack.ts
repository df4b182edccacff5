import { num, sum } from '@/common/figures'
import { cents, yuan } from '@/common/money'
import { isGiven, isSameCode } from '@/common/text'
import type { Bill } from '@/records/bills'
import type { Figure, Line } from '@/records/goods'
import { confirm, dialog } from '@/runtime/feedback'
import type { BillDocument } from './documents/document'
import { readBill } from './useDocument'

/** Before goods go back, what is paid for them now is held against what was paid when they came. */

interface Trade {
  name: '销售' | '采购'
  /** The bills that goods came with, and what those came to before something was let off the whole. */
  origin: BillDocument
  total: 'totalpriceamount' | 'totalincostamount'
  /** Which of them a line names, and its line there. */
  source: (line: Line) => { code?: string; place?: Figure }
  /** What a base unit was paid with, and what the line comes to now; nothing where that isn't told. */
  price: (line: Line, came?: Line) => unknown
  back: (line: Line) => number
}
/** A cent more is rounding. */
const isMore = (one: number, other: number) => cents(one - other) > 0.01

/** The bills that goods came with, by their numbers; nothing when no answer came. */
async function originsOf({ origin, source }: Trade, lines: Line[], comno?: string) {
  let isLost = false
  const onUnanswered = () => {
    isLost = true
  }
  const codes = [...new Set(lines.flatMap((line) => source(line).code || []))]
  const found = await Promise.all(
    codes.map(
      async (code) => [code, await readBill(origin, { [origin.number]: code, comno }, { onUnanswered })] as const,
    ),
  )
  return isLost ? undefined : new Map(found)
}

/**
 * A price that slipped by two decimals isn't paid without a question, and what was let off a whole bill comes off what is
 * paid back of it, too.
 */
export const settlePaidBack =
  (trade: Trade) =>
  async (bill: Bill): Promise<Bill | undefined> => {
    const { origin, source, price, back, total, name } = trade
    const lines = (bill[origin.lines] ?? []).filter((line) => isGiven(price(line)))
    const found = await originsOf(trade, lines, bill.comno)
    if (!found) return undefined
    const parts = lines.map((line) => {
      const { code = '', place } = source(line)
      const from = found.get(code)
      const came = from?.[origin.lines]?.find(({ indexid }) => isSameCode(indexid, place))
      const paid = num(price(line, came)) * -num(line.qty)
      const share = came && num(from?.[total]) ? paid / num(from?.[total]) : 0
      return { line, paid, back: back(line), off: share * num(from?.discountamount) }
    })
    const said = parts
      .filter(({ paid, back }) => isMore(back, paid))
      .map(({ line, paid, back }) => `${line.itemname}：原来 ${yuan(paid)}，现在退 ${yuan(back)}`)
    const asks = { message: said.join('\n'), confirmText: '仍要审核', cancelText: '先核对' }
    if (said.length && !(await confirm(asks))) return undefined
    const off = sum(parts, (part) => part.off)
    const tooMuch = sum(parts, ({ paid, back }) => back - paid) + off
    const less = cents(Math.min(off, tooMuch))
    if (!isMore(less, -num(bill.discountamount))) return {}
    const answer = await dialog({
      title: '温馨提示',
      message: `${name}时整单优惠过，这次应少退 ${yuan(less)}`,
      confirmText: `少退 ${yuan(less)}`,
      cancelText: '不少退',
    })
    return answer && (answer === 'confirm' ? { discountamount: -less } : {})
  }
