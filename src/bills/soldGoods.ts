import { $u, attempt, inShop } from '@/api'
import { everyRow } from '@/api/everyRow'
import { asTold } from '@/api/sight'
import { num, rounded, tidy } from '@/common/figures'
import { roundedPrice } from '@/common/money'
import { seesCosts } from '@/common/role'
import { isGiven } from '@/common/text'
import type { Bill, Picked, SalesPickerUse } from '@/records/bills'
import type { Figure, Line, LineField } from '@/records/goods'
import { whole } from '@/runtime/unseen'
import { foldLines, type LineKind, mateOf, mergeIntoBill } from './line/line'
import { mergeSales, salesTotals, setQuantity } from './line/sales'
import type { BillEditorState } from './useBillEditor'
import type { PickKind } from './useGoodsPicker'

/** How goods that leave a shop come onto its bills, be they sold or sent to another one. */

/** What the picker learns of the bill: scanned goods cost its customer the same as those that are looked for. */
export const soldQuery =
  ({ bill, lines }: BillEditorState) =>
  (): Omit<SalesPickerUse['query'], 'comno'> => ({
    customerCode: bill.customercode,
    itemcodeList: lines.value.map(({ itemcode }) => itemcode),
    userItem: bill,
  })

export function joinSold(lines: Line[], { selectedList, typeItem }: Picked, scanned: boolean) {
  if (scanned) return foldLines([...lines, ...selectedList], mergeSales)
  return typeItem ? mergeIntoBill(lines, selectedList, mergeSales) : [...lines, ...selectedList]
}

/** How goods are named where they are billed. */
export const namesOnPaper = ({ itemcode, itemname, attribute2, attribute3 }: Line): Partial<Line> => ({
  falseitemcode: itemcode,
  falseitemname: itemname,
  falseattribute2: attribute2,
  falseattribute3: attribute3,
})

/** The customer's own last price comes first, then the price of its tier, then the list price. */
export async function priced(
  row: Line,
  customerCode: string,
  bill: Bill,
  shop?: string,
): Promise<Partial<Line> | undefined> {
  if (!customerCode) return { price: num(row.price), falseprice: num(row.price) }
  const [reply, discount] = await Promise.all([
    $u.run('outdGetLastPrice', {
      itemCode: row.itemcode,
      customerCode,
      ...inShop(shop),
    }),
    memberDiscount(row, bill),
  ])
  if (!reply || !discount) return undefined
  const { customerlastshopprice, customerlastfalseprice } = reply.data ?? {}
  const tier = row[bill.partssalesprice as LineField]
  const price = num(customerlastshopprice) || num(tier) || num(row.price)
  return { price, falseprice: num(customerlastfalseprice) || price, ...discount }
}

/** What members get off. Nothing is sold at the full price just because the answer got lost. */
async function memberDiscount({ attributecode }: Line, { memberId }: Bill): Promise<Partial<Line> | undefined> {
  if (num(memberId) <= 0) return {}
  const { reply, isLost } = await attempt('memberQueryRate', { attributecode, memberId })
  if (isLost) return undefined
  return num(reply?.data) ? { discountrate: num(reply?.data) } : {}
}

/**
 * What somebody isn't told of goods isn't kept on his phone, either: lines that came back after the app was closed learn
 * anew what they cost, for their limit and for the backend. False when that can't be asked.
 */
export async function recallCosts({ bill, lines }: Pick<BillEditorState, 'bill' | 'lines'>) {
  const isBare = (line: Line) => !line.id && whole(line) === line
  const bare = seesCosts() ? [] : lines.value.filter(isBare)
  const costs = new Map<string, Line>()
  const answers = [...new Set(bare.map(({ itemcode }) => itemcode))].map(async (itemcode) => {
    const isMeant = (row: Line) => row.itemcode === itemcode
    const asked = { comno: bill.comno, type: 1, keyword: itemcode, iszerostock: '1', ...inShop(bill.comno) }
    const rows = await everyRow<Line>('warehousemPage', asked, { until: isMeant })
    const row = rows?.find(isMeant)
    if (row) costs.set(itemcode, whole(row))
    return Boolean(rows)
  })
  if ((await Promise.all(answers)).includes(false)) return false
  const recalled = (line: Line) => {
    const { costprice, incost, notaxcostprice } = (isBare(line) && costs.get(line.itemcode)) || ({} as Line)
    if (!isGiven(costprice)) return line
    const known = { ...line, costprice, incost, notaxcostprice, nowcostprice: tidy(num(costprice) * mateOf(line)) }
    return asTold(known, 'warehousemPage')
  }
  if (costs.size) lines.value = lines.value.map(recalled)
  return true
}

export const inStock = ({ salesqty }: Line) => rounded(salesqty)

/** Makes lines of goods in stock, at the prices of the bill's customer unless they go at another. */
export const soldPick = (
  kind: LineKind,
  customerCode: string,
  bill: Bill = {},
  priceOf?: (row: Line) => Figure,
): PickKind => {
  /** Gives the prices of a base unit in the line that was started last, when it is sold by a unit of `mateqty`. */
  let pricesBy: ((mateqty: number) => { price?: number; falseprice: number }) | undefined
  return {
    ...kind,
    async start(row, { shop }) {
      const prices = await priced(row, customerCode, bill, shop())
      if (!prices) return undefined
      const mateqty = row.lotunitcode ? num(row.mateqty) || 1 : 1
      const exact = priceOf ? priceOf(row) : prices.price
      pricesBy = (mateqty) => ({
        // Transfers go at cost, which not every user sees.
        price: exact === undefined ? undefined : roundedPrice(exact, mateqty),
        falseprice: roundedPrice(prices.falseprice, mateqty),
      })
      const { price, falseprice } = pricesBy(mateqty)
      const line: Line = {
        ...row,
        ...prices,
        price,
        falseprice,
        unittotalqty: 1,
        mateqty,
        nowprice: price && tidy(price * mateqty),
        nowcostprice: tidy(num(row.costprice) * mateqty),
        ...namesOnPaper(row),
      }
      setQuantity(line)
      return line
    },
    changed(line, field, settings, typing) {
      // Another unit: prices that weren't typed are rounded anew. A box for 1000 isn't 6 times the rounded price of a piece.
      if (field === 'mateqty' && pricesBy && typing) {
        const { before } = typing
        const [old, now] = [pricesBy(mateOf(before)), pricesBy(mateOf(line))]
        if (before.price === old.price) line.price = now.price
        if (before.falseprice === old.falseprice) line.falseprice = now.falseprice
      }
      kind.changed(line, field, settings, typing)
    },
    total: (lines) => salesTotals(lines).receivableamount,
    totalCaption: '销售金额',
    isSame: (picked, line) => picked.id === line.id,
    mergeRefusal: (picked, line) => (num(picked.qty) + num(line.qty) > num(line.salesqty) ? '库存不足' : ''),
    note: (line) => `可售数 ${inStock(line)}`,
  }
}
