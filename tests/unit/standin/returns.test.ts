import { expect, test } from 'vitest'
import type { OperationName } from '../../../src/api/operations.ts'
import type { Params } from '../../../standin/rows.ts'
import { openBackend } from '../standin-data/backend.ts'

interface Trade {
  kind: string
  lines: string
  number: string
  party: Params
  /** Under which the return names the line that it takes back. */
  source: [code: string, place: string]
  parties: OperationName
  trade: Record<'save' | 'check' | 'uncheck' | 'settle', OperationName> & { code: string }
  back: Record<'save' | 'check' | 'uncheck' | 'settle' | 'list' | 'returnable', OperationName> & { code: string }
  /** What is in stock afterwards, of 5 traded and 2 that went back. */
  stock: number
}
const trades: Trade[] = [
  {
    kind: 'sold',
    lines: 'outdList',
    number: 'poutcode',
    party: { customercode: 'K00001', customername: '东湖顺达汽修厂' },
    source: ['sourceoutcode', 'sourceoutindexid'],
    parties: 'customermPage',
    trade: {
      code: 'P0401',
      save: 'outmSave',
      check: 'outmCheckBill',
      uncheck: 'outmunCheckBill',
      settle: 'outmSettleBill',
    },
    back: {
      code: 'P0501',
      settle: 'outmSettleReturnBill',
      save: 'outmSave',
      check: 'outmCheckReturnBill',
      uncheck: 'outmUnCheckReturnBill',
      list: 'outmReturnPage',
      returnable: 'outdReturnPage',
    },
    stock: -3,
  },
  {
    kind: 'bought',
    lines: 'indList',
    number: 'pincode',
    party: { suppliercode: 'G0001', suppliername: '甲' },
    source: ['sourceincode', 'sourceinindexid'],
    parties: 'customermPageSupplier',
    trade: {
      code: 'P0201',
      save: 'inmSave',
      check: 'inmCheckBill',
      uncheck: 'inmunCheckBill',
      settle: 'inmSettleBill',
    },
    back: {
      code: 'P0301',
      settle: 'inmSettleReturnBill',
      save: 'inmSaveReturn',
      check: 'inmCheckReturnBill',
      uncheck: 'inmUncheckReturnBill',
      list: 'inmReturnPage',
      returnable: 'inmIndpage',
    },
    stock: 3,
  },
]

test.each(trades)('what was $kind is found by its day and its state', ({ back }) => {
  const { ask } = openBackend()
  const find = (asked: Params = {}): Params[] => ask(back.returnable, { size: 999, ...asked }).records
  const [{ docdate } = { docdate: '' }] = find()
  const onDay = find({ docdate })
  expect(new Set(onDay.map((row) => row.docdate.slice(0, 10)))).toEqual(new Set([docdate.slice(0, 10)]))
  expect(find({ approval: 1 }).length + find({ approval: 2 }).length).toBe(find().length)
  expect(find({ approval: 1 }).every(({ approval }) => approval === 1)).toBe(true)
})

test.each(trades)('what was $kind under a former name is found by the present one, too', ({ party, back }) => {
  const { ask, world } = openBackend()
  const [code, name] = Object.keys(party) as [string, string]
  const [row] = ask(back.returnable).records
  const find = (wanted: string) => ask(back.returnable, { [name]: wanted }).total
  const count = find(row[name])
  const owner = [...world.customers, ...world.suppliers].find(({ customercode }) => customercode === row[code])!
  owner.customername = '新名称'
  expect([find('新名称'), find(row[name])]).toEqual([count, count])
})

test.each(trades)('no more goes back than was $kind, and only what is left is offered', (kind) => {
  const { lines, number, party, trade, back } = kind
  const { ask } = openBackend()
  const onStock = () => ask('warehousemPage', { querykey: 'HC00001', iszerostock: 1 }).records[0]
  const goods = onStock()
  const line = { ...goods, qty: 5, unittotalqty: 5, amount: 50 }
  const bill = ask(trade.save, {
    ...party,
    functioncode: trade.code,
    [lines]: [line],
  })
  const docno = bill[number]
  const first = { ...bill[lines][0], [kind.source[0]]: docno, [kind.source[1]]: 1 }
  const giveBack = (count: number, changes: Params = {}) =>
    [
      ask(back.save, {
        ...party,
        functioncode: back.code,
        ...changes,
        [lines]: [{ ...first, qty: -count, unittotalqty: -count, amount: -count * 10 }],
      }),
    ].flat()[0]
  const offered = () =>
    ask(back.returnable, { ...party, querykey: 'HC00001' }).records.find((row: Params) => row[number] === docno)

  expect(() => giveBack(1), 'a draft').toThrow(docno)
  ask(trade.check, { [number]: docno })
  expect(() => giveBack(6)).toThrow('最多还可退5')
  expect(() => giveBack(1, { customercode: 'K00002', suppliercode: 'G0002' })).toThrow('不能退货')
  const [two, four] = [giveBack(2), giveBack(4)]
  ask(back.check, { [number]: two[number] })
  expect(offered()).toMatchObject({ qty: 5, returnqty: 2 })
  expect(() => ask(back.check, { [number]: four[number] })).toThrow('最多还可退3')
  expect(onStock().salesqty - goods.salesqty).toBe(kind.stock)
  expect(() => ask(trade.uncheck, { [number]: docno })).toThrow('已有退货')

  ask(back.uncheck, { [number]: two[number] })
  ask(trade.uncheck, { [number]: docno })
  expect(onStock().salesqty).toBe(goods.salesqty)
  expect(ask(back.list, { functioncode: back.code }).records[0]).toMatchObject({ approval: 0 })
})

test.each(trades)(
  'goods that were $kind on account and went back are no longer owed, and leave the others as they were',
  (kind) => {
    const { lines, number, party, parties, source, trade, back } = kind
    const { ask } = openBackend()
    const code = party.customercode ?? party.suppliercode
    const owed = () =>
      ask(parties, { size: 500 }).records.find((row: Params) => row.customercode === code).totalbalanceamount
    const [goods] = ask('warehousemPage', { salesqty: 1, iszerostock: 0 }).records
    const bill = { ...party, acctype: '挂账', isarrear: 1 }
    const line = { ...goods, qty: 1, unittotalqty: 1, amount: 50, incost: 50, costprice: 50 }
    const first = ask(trade.save, { ...bill, functioncode: trade.code, [lines]: [line] })
    const before = owed()
    ask(trade.check, { [number]: first[number] })
    ask(trade.settle, { [number]: first[number] })
    expect(owed()).toBeCloseTo(before + 50)
    const returned = { ...first[lines][0], qty: -1, amount: -50, [source[0]]: first[number], [source[1]]: 1 }
    const [second] = [ask(back.save, { ...bill, functioncode: back.code, [lines]: [returned] })].flat()
    ask(back.check, { [number]: second[number] })
    ask(back.settle, { [number]: second[number] })
    expect(owed()).toBeCloseTo(before)
    const shelves: Params[] = ask('warehousemPage', { querykey: goods.itemcode, size: 99 }).records
    expect(shelves.find(({ id }) => id === goods.id)!.costprice).toBeCloseTo(goods.costprice, 3)
  },
)

test('goods cost what was paid for all that lie there, with their share of the freight', () => {
  const { ask } = openBackend()
  const shelf = () => ask('warehousemPage', { querykey: 'HC00001', iszerostock: 1 }).records[0]
  const { costprice, stockqty, ...goods } = shelf()
  const line = { ...goods, qty: stockqty, incost: costprice + 8 }
  const freight = { transferamount: 2 * stockqty }
  const { pincode } = ask('inmSave', { suppliercode: 'G0001', suppliername: '甲', ...freight, indList: [line] })
  ask('inmCheckBill', { pincode })
  expect(shelf().costprice).toBeCloseTo(costprice + 5)
  ask('inmunCheckBill', { pincode })
  expect(shelf().costprice).toBeCloseTo(costprice)
})

test('what is cut to length is sold and comes back to the last tenth', () => {
  const { ask } = openBackend()
  const onStock = () => ask('warehousemPage', { querykey: 'HC00001', iszerostock: 1 }).records[0]
  const goods = onStock()
  const who = { customercode: 'K00001', customername: '东湖顺达汽修厂' }
  const sell = (functioncode: string, line: Params) =>
    ask('outmSave', { ...who, functioncode, outdList: [{ ...goods, amount: 1, ...line }] })
  const { poutcode } = ask('outmCheckBill', sell('P0401', { qty: 0.3 }))
  const source = { sourceoutcode: poutcode, sourceoutindexid: 1 }
  for (const qty of [-0.1, -0.1, -0.1]) ask('outmCheckReturnBill', sell('P0501', { ...source, qty }))
  expect(onStock().salesqty).toBe(goods.salesqty)
  ask('outmCheckBill', sell('P0401', { qty: goods.salesqty - 0.3 }))
  for (const qty of [0.1, 0.2]) ask('outmCheckBill', sell('P0401', { qty }))
  expect(onStock().salesqty).toBe(0)
})
