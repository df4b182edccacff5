import { num, sum } from '@/common/figures'
import { cents, yuan } from '@/common/money'
import { isGiven, isSameCode } from '@/common/text'
import type { Bill } from '@/records/bills'
import type { Line } from '@/records/goods'
import { confirm, dialog } from '@/runtime/feedback'
import { sales } from './documents/sales'
import { amountOf } from './line/sales'
import { readBill } from './useDocument'

/** Before goods are taken back, what is paid for them now is held against what was paid when they came. */

interface Back {
  line: Line
  /** Then, and now. */
  paid: number
  back: number
}
/** A cent more is rounding. */
const isMore = (one: number, other: number) => cents(one - other) > 0.01

/** A price that slipped by two decimals isn't paid without a question. */
export async function mayPayBack(parts: Back[]) {
  const said = parts
    .filter(({ paid, back }) => isMore(back, paid))
    .map(({ line, paid, back }) => `${line.itemname}：原来 ${yuan(paid)}，现在退 ${yuan(back)}`)
  return !said.length || confirm({ message: said.join('\n'), confirmText: '仍要审核', cancelText: '先核对' })
}

/** The sales that goods come back from, by their numbers; nothing when no answer came. */
async function salesOf({ outdList = [], comno }: Bill) {
  let isLost = false
  const onUnanswered = () => {
    isLost = true
  }
  const codes = [...new Set(outdList.flatMap(({ sourceoutcode }) => sourceoutcode || []))]
  const found = await Promise.all(
    codes.map(async (poutcode) => [poutcode, await readBill(sales, { poutcode, comno }, { onUnanswered })] as const),
  )
  return isLost ? undefined : new Map(found)
}

/** What was let off a whole sale comes off what is paid back of it, too. */
export async function settlePaidBack(bill: Bill): Promise<Bill | undefined> {
  const found = await salesOf(bill)
  if (!found) return undefined
  const parts = (bill.outdList ?? []).flatMap((line) => {
    const { outdList, discountamount, totalpriceamount } = found.get(line.sourceoutcode ?? '') ?? {}
    const sold = outdList?.find(({ indexid }) => isSameCode(indexid, line.sourceoutindexid))
    const price = sold ? num(sold.amount) / num(sold.qty) : line.sourceoutprice
    if (!isGiven(price)) return []
    const paid = num(price) * -num(line.qty)
    const share = sold && num(totalpriceamount) ? paid / num(totalpriceamount) : 0
    return { line, paid, back: -amountOf(line), off: share * num(discountamount) }
  })
  if (!(await mayPayBack(parts))) return undefined
  const off = sum(parts, (part) => part.off)
  const tooMuch = sum(parts, ({ paid, back }) => back - paid) + off
  const less = cents(Math.min(off, tooMuch))
  if (!isMore(less, -num(bill.discountamount))) return {}
  const answer = await dialog({
    title: '温馨提示',
    message: `销售时整单优惠过，这次应少退 ${yuan(less)}`,
    confirmText: `少退 ${yuan(less)}`,
    cancelText: '不少退',
  })
  return answer && (answer === 'confirm' ? { discountamount: -less } : {})
}
