import { type Call, fits, type Handlers, isGiven, type Params, paged, refuse } from '../call.ts'
import { now } from '../dates.ts'
import { stockRow } from '../seed/goods.ts'
import type { World } from '../world.ts'
import { stamp } from './session.ts'

/** Sales and purchases: drafts are changed, checking moves the stock, settling the money; both can be reversed. */

type Bill = Params
interface Kind {
  table: 'outm' | 'inm'
  name: string
  functioncode: string
  prefix: string
  number: 'poutcode' | 'pincode'
  lines: 'outdList' | 'indList'
  party: 'customercode' | 'suppliercode'
  parties: 'customers' | 'suppliers'
  /** Fields that the search box looks into. */
  search: string[]
  /** What a line adds to the stock for each base unit. */
  moves: 1 | -1
  totals: (lines: Params[], bill: Bill) => Params
}

const num = (value: unknown) => Number(value) || 0
const round = (value: number) => Math.round(value * 100) / 100
const sum = (lines: Params[], of: (line: Params) => number) => round(lines.reduce((total, line) => total + of(line), 0))

export const sales: Kind = {
  table: 'outm',
  name: '出库单',
  functioncode: 'P0401',
  prefix: 'XS',
  number: 'poutcode',
  lines: 'outdList',
  party: 'customercode',
  parties: 'customers',
  search: ['customername', 'poutcode', 'salesmanname'],
  moves: -1,
  totals(lines) {
    const totalsumamount = sum(lines, ({ price, qty }) => num(price) * num(qty))
    const totalpriceamount = sum(lines, ({ amount }) => num(amount))
    return {
      totalsumamount,
      totalpriceamount,
      totaldiscountamount: round(totalsumamount - totalpriceamount),
      totalfalsepriceamount: sum(lines, ({ falseprice, qty }) => num(falseprice) * num(qty)),
      totalincostamount: sum(lines, ({ incost, qty }) => num(incost) * num(qty)),
      receivableamount: totalpriceamount,
      discountamount: 0,
      transferamount: 0,
    }
  },
}

export const purchases: Kind = {
  table: 'inm',
  name: '入库单',
  functioncode: 'P0201',
  prefix: 'RK',
  number: 'pincode',
  lines: 'indList',
  party: 'suppliercode',
  parties: 'suppliers',
  search: ['suppliername', 'pincode', 'buyername'],
  moves: 1,
  totals(lines, { transferamount, discountamount }) {
    const totalincostamount = sum(lines, ({ incost, qty }) => num(incost) * num(qty))
    return {
      totalincostamount,
      totalcostamount: round(totalincostamount + num(transferamount) - num(discountamount)),
      totalnotaxcostamount: totalincostamount,
      transferamount: num(transferamount),
      discountamount: num(discountamount),
    }
  },
}

const copy = <Value>(value: Value): Value => structuredClone(value)

function find({ number, table, name }: Kind, world: World, params: Params) {
  return world[table].find((bill) => bill[number] === params[number]) ?? refuse(`${name}不存在`)
}
function inState(kind: Kind, call: Call, params: Params, approval: number) {
  const bill = find(kind, call.world, params)
  if (bill.approval !== approval) refuse('单据状态已变更，请刷新后重试')
  return bill
}

function fill(kind: Kind, world: World, bill: Bill, sent: Params) {
  const lines: Params[] = sent[kind.lines] ?? []
  if (!isGiven(sent[kind.party])) refuse(kind.party === 'customercode' ? '客户不能为空' : '供应商不能为空')
  if (!lines.length) refuse('商品不能为空')
  const { id, approval, comno, shopCode, cid, haswms, ...fields } = sent
  const kept = lines.map((line, place) => ({
    ...line,
    id: world.nextId(),
    indexid: place + 1,
    [kind.number]: bill[kind.number],
  }))
  return Object.assign(bill, fields, kind.totals(kept, sent), {
    [kind.number]: bill[kind.number],
    [kind.lines]: kept,
    imagesList: sent.imagesList ?? [],
  })
}

export function create(kind: Kind, call: Call, sent: Params): Bill {
  const { world, session } = call
  const docdate = sent.docdate || now()
  const day = String(docdate).slice(2, 10).replace(/-/g, '')
  const id = world.nextId()
  const bill: Bill = {
    id,
    [kind.number]: `${kind.prefix}${day}${String(id).padStart(5, '0')}`,
    functioncode: kind.functioncode,
    approval: 0,
    comno: session.comno,
  }
  fill(kind, world, bill, { ...stamp(call), ...sent, docdate })
  world[kind.table].unshift(bill)
  return bill
}

/** The stock that a line takes from or adds to. What is bought may be the first of its kind in a warehouse. */
function stockOf(kind: Kind, world: World, { comno }: Bill, { itemcode, location, locationcode, bin }: Params) {
  const known = world.stock.find(
    (row) => row.comno === comno && row.itemcode === itemcode && row.locationcode === locationcode,
  )
  const item = kind.moves === 1 && world.items.find(({ itemmitemcode }) => itemmitemcode === itemcode)
  if (known || !item || !isGiven(locationcode)) return known
  const row = stockRow(item, { location, locationcode, comno }, world.nextId(), bin)
  world.stock.push(row)
  return row
}

function move(kind: Kind, world: World, bill: Bill, way: 1 | -1) {
  const lines: Params[] = bill[kind.lines]
  const moves = lines.map((line) => {
    const row = stockOf(kind, world, bill, line)
    if (!row) refuse(`${line.itemname}在${line.location || '这个仓库'}没有库存`)
    return { row, name: line.itemname, by: num(line.qty) * kind.moves * way }
  })
  const after = new Map<Params, number>()
  for (const { row, by, name } of moves) {
    const left = (after.get(row) ?? row.salesqty) + by
    if (left < 0) refuse(`${name}库存不足，可售数${row.salesqty}`)
    after.set(row, left)
  }
  for (const [row, left] of after) {
    row.stockqty += left - row.salesqty
    row.salesqty = left
  }
}

const owed = (kind: Kind, bill: Bill) =>
  Number(bill.isarrear) === 1 ? num(bill[kind.table === 'outm' ? 'receivableamount' : 'totalcostamount']) : 0

function book(kind: Kind, world: World, bill: Bill, way: 1 | -1) {
  const party = world[kind.parties].find(({ customercode }) => customercode === bill[kind.party])
  if (party) party.totalbalanceamount = round(num(party.totalbalanceamount) + way * owed(kind, bill))
}

const terms = [
  'acctype',
  'isarrear',
  'invoicetype',
  'taxrate',
  'remarks',
  'imagesList',
  'salesmanname',
  'salesmancode',
  'buyername',
  'buyercode',
]
/** Payment, invoice and notes may still be settled with the bill; its goods may not. */
const takeTerms = (bill: Bill, sent: Params) => {
  for (const term of terms) if (term in sent) bill[term] = sent[term]
}

export function check(kind: Kind, call: Call, sent: Params) {
  const bill = inState(kind, call, sent, 0)
  move(kind, call.world, bill, 1)
  takeTerms(bill, sent)
  bill.approval = 1
  return bill
}
export function settle(kind: Kind, call: Call, sent: Params) {
  const bill = inState(kind, call, sent, 1)
  takeTerms(bill, sent)
  book(kind, call.world, bill, 1)
  bill.approval = 2
  return bill
}

/** A list's parameters: every field that the bills know narrows it. */
function list(kind: Kind, params: Params, { world, session }: Call) {
  const {
    value,
    comno,
    approval,
    docdatestartTime,
    docdateendTime,
    isOtherAccess,
    current,
    size,
    cid,
    shopCode,
    functioncode,
    ...fields
  } = params
  const bills = world[kind.table].filter(
    (bill) =>
      bill.comno === (comno || session.comno) &&
      (!isGiven(approval) || bill.approval === Number(approval)) &&
      (!isGiven(docdatestartTime) || bill.docdate.slice(0, 10) >= docdatestartTime) &&
      (!isGiven(docdateendTime) || bill.docdate.slice(0, 10) <= docdateendTime) &&
      (isOtherAccess !== '2' || [bill.operatorcode, bill.salesmancode].includes(session.usercode)) &&
      fits(bill, value, kind.search) &&
      Object.entries(fields).every(([field, text]) => fits(bill, text, [field])),
  )
  const { records, ...page } = paged(bills, { current, size })
  return { ...page, records: records.map(({ [kind.lines]: _lines, ...bill }) => bill) }
}

/** What goods were traded at, the latest first. */
const trades = (kind: Kind, { world }: Call, itemcode: unknown) =>
  world[kind.table]
    .filter(({ approval }) => approval > 0)
    .flatMap((bill) => (bill[kind.lines] as Params[]).map((line) => ({ bill, line })))
    .filter(({ line }) => line.itemcode === itemcode)

const operations = (kind: Kind) => ({
  save: (sent: Params, call: Call) => copy(create(kind, call, sent)),
  update(sent: Params, call: Call) {
    const bill = inState(kind, call, sent, 0)
    return copy(fill(kind, call.world, bill, sent))
  },
  check: (sent: Params, call: Call) => copy(check(kind, call, sent)),
  settle: (sent: Params, call: Call) => copy(settle(kind, call, sent)),
  uncheck(sent: Params, call: Call) {
    const bill = inState(kind, call, sent, 1)
    move(kind, call.world, bill, -1)
    bill.approval = 0
    return copy(bill)
  },
  unsettle(sent: Params, call: Call) {
    const bill = inState(kind, call, sent, 2)
    book(kind, call.world, bill, -1)
    bill.approval = 1
    return copy(bill)
  },
  get: (params: Params, call: Call) => copy(find(kind, call.world, params)),
  list: (params: Params, call: Call) => list(kind, params, call),
})

const outm = operations(sales)
const inm = operations(purchases)

export const bills: Handlers = {
  outmSave: outm.save,
  outmUpdate: outm.update,
  outmCheckBill: outm.check,
  outmSettleBill: outm.settle,
  outmunCheckBill: outm.uncheck,
  outmunSettleBill: outm.unsettle,
  outmGetVoByFP: outm.get,
  outmPage: outm.list,
  inmSave: inm.save,
  inmUpdate: inm.update,
  inmCheckBill: inm.check,
  inmSettleBill: inm.settle,
  inmunCheckBill: inm.uncheck,
  inmunSettleBill: inm.unsettle,
  inmGetVoByFP: inm.get,
  inmPage: inm.list,
  entermIsInmUnCheckBill: () => null,

  outdGetLastPrice({ itemCode, customerCode }, call) {
    const last = trades(sales, call, itemCode).find(({ bill }) => bill.customercode === customerCode)
    return last ? { customerlastshopprice: last.line.price, customerlastfalseprice: last.line.falseprice } : null
  },
  outmItemoutstock: ({ itemcode }, call) =>
    paged(
      trades(sales, call, itemcode).map(({ bill, line }) => ({
        customername: bill.customername,
        price: line.price,
        docdate: bill.docdate,
        qty: line.qty,
      })),
      { size: 50 },
    ),
  inmIteminstock: ({ itemcode }, call) =>
    paged(
      trades(purchases, call, itemcode).map(({ bill, line }) => ({
        suppliername: bill.suppliername,
        incost: line.incost,
        docdate: bill.docdate,
        qty: line.qty,
      })),
      { size: 50 },
    ),
  partsinadjustpriceranged: () => [
    {
      startpricerange: 0,
      endpricerange: 100,
      pricerate: 1.6,
      transferpricerate: 1.1,
      tradepricerate: 1.35,
      refprice3rate: 1.5,
    },
    {
      startpricerange: 100.01,
      endpricerange: 1000,
      pricerate: 1.45,
      transferpricerate: 1.08,
      tradepricerate: 1.25,
      refprice3rate: 1.35,
    },
    {
      startpricerange: 1000.01,
      endpricerange: 9999999,
      pricerate: 1.3,
      transferpricerate: 1.05,
      tradepricerate: 1.15,
      refprice3rate: 1.2,
    },
  ],
  prereceiveGetamoun: () => ({ prereceiveamount: 0 }),
  shareTokenToken: ({ billCode }) => `share-${billCode}`,
}
