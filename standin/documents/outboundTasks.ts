import { type Call, type Handlers, refuse, timeOf } from '../call.ts'
import { create, load, rowsOf, type StoredDocument, take } from '../engine.ts'
import { bookTrade, moveGoods, reserveGoods, unbookTrade } from '../journals/stock.ts'
import { billOf, countLines, mustBeWhole, taskLine } from '../managed.ts'
import { isGiven, type Params, paged } from '../rows.ts'
import { cent, inAll } from '../seed/dice.ts'
import { num, receivable, salesTotals, settle, sum } from '../trade.ts'

/** Goods that were sold are kept for the customer, picked along the shelves, packed and sent. They leave when picked. */

const picked: [string, string] = ['completedqty', 'missingqty']
const byPlace = { locations: ({ location }: Params, wanted: unknown) => location === wanted }

export const orders: StoredDocument = {
  name: '出库任务',
  code: 'leavem',
  isAnywhere: true,
  number: ['leavemcode', 'LR'],
  lines: 'leavedList',
  state: ['status', 0],
  operations: { list: 'leavemPage' },
  steps: {
    leavemCancel: { from: [0], to: -1, does: (call, task) => void keep(call, task, task.leavedList, -1) },
  },
  search: ['compnayname', 'leavemcode', 'billcode'],
}
export const pickLists: StoredDocument = {
  name: '拣货单',
  code: 'pickm',
  isAnywhere: true,
  number: ['pickmcode', 'JH'],
  lines: 'pickdList',
  state: ['status', 1],
  operations: { list: 'pickmPage' },
  steps: {
    pickmStartPickm: { from: [1], to: 2 },
    // The order waits for another one.
    pickmCancel: { from: [1, 2], to: -1, does: (call, { billcodeall }) => setOrder(call, billcodeall, 0) },
    pickmOrderPickingBatch: {
      from: [2],
      to: 2,
      does(_call, list, { pickingDetailDTOS = [] }) {
        const sent = pickingDetailDTOS.map(({ id, qty, missingqty }: Params) => ({ id, completedqty: qty, missingqty }))
        list.pickdList = countLines(list.pickdList, sent, picked)
        list.totalcompletedqty = sum(list.pickdList, ({ completedqty }: Params) => num(completedqty))
      },
    },
    pickmFinishPickm: {
      from: [2],
      to: 3,
      does(call, list) {
        const lines: Params[] = list.pickdList
        mustBeWhole(lines, picked)
        const gone = lines.filter(({ completedqty }) => num(completedqty) > 0)
        const leaving = gone.map((line) => ({ ...line, qty: num(line.completedqty) }))
        keep(call, list, leaving, -1)
        const bill = { ...billOf(call.world, 'XS', { billcode: list.billcodeall }), functioncode: 'leavem' }
        moveGoods(call, bill, leaving.map((line) => ({ ...line, qty: -line.qty })) as any)
        setOrder(call, list.billcodeall, 2)
        const lack = lines.filter(({ missingqty }) => num(missingqty) > 0)
        if (lack.length) openDifference(call, list, lack)
      },
    },
  },
  search: ['compnayname', 'pickmcode', 'billcodeall'],
  filters: byPlace,
}
export const differences: StoredDocument = {
  name: '发货差异',
  code: 'differencem',
  isAnywhere: true,
  number: ['differencemcode', 'FC'],
  lines: 'differencedList',
  state: ['status', 0],
  operations: { list: 'differencemPage' },
  steps: {
    // They don't go out any more, and can be sold to others if they are found.
    differencemConfirmLackDiff: {
      from: [0],
      to: 1,
      takes: ['remarks'],
      does(call, difference) {
        keep(call, difference, lacking(difference), -1)
        chargeRest(call, billOf(call.world, 'XS', difference), lacking(difference))
      },
    },
    differencemCheckAgainDiff: {
      from: [0],
      to: 2,
      takes: ['remarks'],
      does: (call, difference) => void openOrder(call, difference, lacking(difference)),
    },
  },
  search: ['compnayname', 'differencemcode', 'billcode'],
  filters: byPlace,
}
export const documents = [orders, pickLists, differences]

const keep = (call: Call, { comno }: Params, lines: Params[], sign: 1 | -1) =>
  reserveGoods(call, { comno }, lines as any, sign)
const lacking = ({ differencedList }: Params) =>
  differencedList.map((line: Params) => ({ ...line, qty: num(line.mateqty) })) as Params[]

/** The bill comes to what went out. What the customer has paid of the rest, or owes for it, goes back as it came. */
function chargeRest(call: Call, bill: Params, missing: Params[]) {
  const outdList: Params[] = bill.outdList.map((line: Params) => ({ ...line }))
  const unsold = missing.map(({ billindexid, qty }) => {
    const line = outdList.find(({ indexid }) => indexid === billindexid) ?? refuse('商品不在单据中')
    const part = 1 - qty / num(line.qty)
    const listed = (count: number) => cent(num(line.price) * count)
    // Nothing is let off by rounding.
    const off = cent((listed(num(line.qty)) - num(line.amount)) * part)
    const amount = cent(listed(inAll(num(line.qty), -qty)) - off)
    const back = { ...line, qty, amount: cent(amount - num(line.amount)) }
    const unittotalqty = inAll(num(line.unittotalqty) * part)
    Object.assign(line, { amount, unittotalqty, qty: inAll(num(line.qty), -qty) })
    return back
  })
  const totals = salesTotals(outdList)
  const discountamount = Math.min(num(bill.discountamount), totals.totalpriceamount)
  const receivableamount = receivable({ ...totals, discountamount })
  const change = cent(receivableamount - receivable(bill))
  if (bill.approval === 2) settle(call, { ...bill, prereceiveamount: 0 }, 'receipt', change)
  bookTrade(call, bill, unsold as any)
  Object.assign(bill, totals, { outdList, discountamount, receivableamount })
}

const orderOf = (world: Call['world'], billcode: unknown, ...states: number[]) =>
  rowsOf(orders, world).find((task) => task.billcode === billcode && states.includes(task.status))
function setOrder({ world }: Call, billcode: string, status: number) {
  const task = orderOf(world, billcode, 1)
  if (task) task.status = status
}

const consignee =
  'compnaycode receivename receivephone receiveprovince receivecity receivearea receiveaddress salesmanname'.split(' ')
const about = (record: Params) =>
  Object.fromEntries(
    ['billcode', 'compnayname', 'location', 'locationcode', ...consignee].map((field) => [field, record[field] ?? '']),
  )
function openOrder(call: Call, source: Params, lines: Params[]) {
  const leavedList = lines.map((line): Params => ({ ...taskLine(line), bin: line.bin }))
  const totalqty = sum(leavedList, ({ qty }) => qty)
  return create(orders, { ...about(source), createdate: timeOf(call), totalqty, leavedList }, call)
}
function openDifference(call: Call, list: Params, lack: Params[]) {
  const differencedList = lack.map((line) => ({
    ...line,
    mateqty: num(line.missingqty),
    totalsendqty: num(line.completedqty),
  }))
  const sums = {
    totalqty: sum(lack, ({ qty }) => num(qty)),
    totalsendqty: sum(lack, ({ completedqty }) => num(completedqty)),
    totalmissingqty: sum(lack, ({ missingqty }) => num(missingqty)),
  }
  const source = { ...about({ ...list, billcode: list.billcodeall }), createdate: timeOf(call) }
  create(differences, { ...source, ...sums, differencedList }, call)
}

/** Follows a sale that was checked: its goods are kept for the customer. */
export function openOutbound(call: Call, bill: Params) {
  const lines: Params[] = bill.outdList.map((line: Params) => ({ ...line, qty: num(line.qty) }))
  const places = keep(call, bill, lines, 1)
  bookTrade(call, bill, lines.map((line) => ({ ...line, qty: -line.qty })) as any)
  const customer = call.world.customers.find(({ customercode }) => customercode === bill.customercode)
  const [home] = customer?.customeraddresslist ?? []
  const to = (field: string, other: string) => bill[`delivery${field}`] || home?.[field] || customer?.[other] || ''
  const [place] = places
  const source = {
    billcode: bill.docno,
    compnaycode: bill.customercode,
    compnayname: bill.customername,
    salesmanname: bill.salesmanname,
    ...{ location: place?.location, locationcode: place?.locationcode },
    receivename: to('linkman', 'linkman'),
    receivephone: to('handphone', 'handphone'),
    receiveprovince: to('province', 'province'),
    receivecity: to('city', 'city'),
    receivearea: to('area', 'area'),
    receiveaddress: to('address', 'address'),
  }
  return openOrder(
    call,
    source,
    lines.map((line, at) => ({ ...line, ...places[at] })),
  )
}
/** While nobody works on it, a sale can be taken back with its task. */
export function dropOutbound(call: Call, bill: Params) {
  if (orderOf(call.world, bill.docno, 1, 2)) refuse(`${bill.docno}的出库任务已开始，不能反审核`)
  const task = orderOf(call.world, bill.docno, 0)
  if (task) take(orders, 'leavemCancel', task, call)
  unbookTrade(call, bill)
}

export const handlers: Handlers = {
  leavemPageLeavedList: (params, call) => paged(load(orders, params, call).leavedList, params),
  leavemSavePickm({ leavemcode, pickname, pickcode }, call) {
    const task = load(orders, { leavemcode }, call)
    if (!isGiven(pickcode)) refuse('请选择拣货人')
    if (task.status !== 0) refuse('单据状态已变更，请刷新后重试')
    const pickdList = task.leavedList.map((line: Params, at: number) => ({
      ...line,
      ...{ completedqty: 0, missingqty: 0, deliverysort: at + 1 },
    }))
    const { billcode, totalqty } = task
    const list = { ...about(task), billcodeall: billcode, totalqty, totalcompletedqty: 0, createdate: timeOf(call) }
    const { pickmcode } = create(pickLists, { ...list, pickname, pickcode, pickdList }, call)
    task.status = 1
    return pickmcode
  },
  pickmPagePickdList(params, call) {
    const list = load(pickLists, params, call)
    const stockOf = ({ itemcode, locationcode, bin }: Params) =>
      call.world.stock.find(
        (row) =>
          row.comno === list.comno && row.itemcode === itemcode && row.locationcode === locationcode && row.bin === bin,
      )?.stockqty ?? 0
    return paged(
      list.pickdList.map((line: Params) => ({ ...line, stockqty: stockOf(line) })),
      params,
    )
  },
  differencemDifferencedList: (params, call) => paged(load(differences, params, call).differencedList, params),
}
