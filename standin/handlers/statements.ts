import { Answer, type Call, type Handler, type Handlers } from '../call.ts'
import { movements } from '../journals/stock.ts'
import { seesCost } from '../rights.ts'
import { byName, dayTests, equals, groupBy, holds, inShop, narrow, type Params, paged, type Tests } from '../rows.ts'
import { cent, inAll } from '../seed/dice.ts'
import { num, sum } from '../trade.ts'
import { ofOwnShops } from '../users.ts'

/** What documents of the stock did to it, line by line. */

const tests: Tests = {
  comno: inShop('comno'),
  type: equals('type'),
  ...dayTests('docdate'),
  ...dayTests('accountdate', 'logdate'),
  tolocation: holds('ToLocation'),
  ppriceadjustcode: holds('docno'),
  pmovestockcode: holds('docno'),
  ...byName(holds, 'itemcode itemname groupno attribute1 attribute2 attribute4 attribute5 location bin fromlocation'),
}
/** Those that were asked for, the latest first. */
const find = (rows: Params[], params: Params, call: Call) =>
  narrow(ofOwnShops(rows, call), { ...params, comno: params.comno || call.session.comno }, tests).reverse()

const writtenBy = (functioncode: string, { world }: Call): Params[] =>
  movements(world).filter((entry) => entry.functioncode === functioncode)

// ---- moves: what leaves one place comes to another ----

function moves(call: Call) {
  const lines = groupBy(writtenBy('P0608', call), ({ docno, indexid }) => `${docno} ${indexid}`)
  return [...lines.values()].map((entries) => {
    const left = entries.find(({ qty }) => qty < 0)
    const come = entries.find(({ qty }) => qty > 0)
    return {
      ...entries[0],
      pmovestockcode: entries[0]?.docno,
      Qty: come?.qty ?? -num(left?.qty),
      fromlocation: left?.location,
      frombin: left?.bin,
      ToLocation: come?.location ?? left?.tolocation,
      ToBin: come?.bin ?? left?.tobin,
    }
  })
}

// ---- everything that came and went, with what was there afterwards ----

function log({ world }: Call) {
  const left = new Map<string, number>()
  return movements(world)
    .filter(({ qty }) => qty)
    .map((entry) => {
      const { qty, comno, locationcode, bin, itemcode, functioncode, amount, costamount } = entry
      const place = [comno, locationcode, bin, itemcode].join()
      const stockqty = inAll(left.get(place) ?? 0, qty)
      left.set(place, stockqty)
      return {
        ...entry,
        billcode: entry.docno,
        logdate: entry.accountdate,
        inqty: Math.max(qty, 0),
        outqty: Math.max(-qty, 0),
        stockqty,
        priceamount: ['P0401', 'P0501'].includes(functioncode) ? amount : 0,
        costprice: costamount / qty,
        incostamount: cent(Math.abs(costamount)),
      }
    })
}

// ---- stock-takes: more than the books say, or less ----

const kindOf = (qty: number) => (qty > 0 ? 1 : qty < 0 ? 2 : 3)
const counted = (call: Call) =>
  writtenBy('P0614', call).map((entry) => ({
    ...entry,
    pprofitlosscode: entry.docno,
    type: kindOf(entry.qty),
    costpriceAll: cent(entry.costamount),
  }))
const differing = (params: Params, call: Call) =>
  find(
    counted(call).filter(({ qty }: Params) => qty),
    params,
    call,
  )
const comeTo = (lines: Params[]) => ({
  stockqty: sum(lines, ({ stockqty }) => num(stockqty)),
  actualqty: sum(lines, ({ actualqty }) => num(actualqty)),
  qty: sum(lines, ({ qty }) => qty),
  costpriceAll: sum(lines, ({ costpriceAll }) => costpriceAll),
})
const sumsBy =
  (field: string, nameOf = (first: Params, _call: Call) => first[field]): Handler =>
  (params, call) => {
    const rows = [...groupBy(differing(params, call), (line) => line[field]).values()].map((lines) => {
      const [first = {}] = lines
      const sums = comeTo(lines)
      return { ...first, ...sums, name: nameOf(first, call), type: kindOf(sums.qty) }
    })
    return paged(rows, params)
  }
const totalsOf = (lines: Params[], call: Call) => ({
  // What they cost, by another name.
  ...(seesCost(call) && { amount: Math.abs(sum(lines, ({ costpriceAll }) => costpriceAll)) }),
  num: Math.abs(sum(lines, ({ qty }) => qty)),
  variety: new Set(lines.map(({ itemcode }) => itemcode)).size,
})

export const handlers: Handlers = {
  selectPricead: (params, call) =>
    paged(
      find(writtenBy('P0605', call), params, call).map((entry) => ({ ...entry, ppriceadjustcode: entry.docno })),
      params,
    ),
  movingAnalysis: (params, call) => paged(find(moves(call), params, call), params),
  pinoutlogApinoutlog: (params, call) => paged(find(log(call), params, call), params),

  profitDetail: (params, call) => paged(differing(params, call), params),
  itemCollet: sumsBy('itemcode'),
  locationCollet: sumsBy('location'),
  comnoCollet: sumsBy('comno', ({ comno }, { world }) => world.shops.find((shop) => shop.comno === comno)?.name),
  totalCollect(params, call) {
    const lines = differing(params, call)
    const totalOf = (isMeant: (line: Params) => boolean) => [totalsOf(lines.filter(isMeant), call)]
    return { Profit: totalOf(({ qty }) => qty > 0), Loss: totalOf(({ qty }) => qty < 0) }
  },
  chackStockmDetail(params, call) {
    const lines = find(counted(call), params, call)
    const { stockqty, actualqty, qty, costpriceAll } = comeTo(lines)
    return new Answer(paged(lines, params), {
      totalstockquantity: stockqty,
      totalactualquantity: actualqty,
      totalquantity: qty,
      totalprofitamount: costpriceAll,
    })
  },
}
