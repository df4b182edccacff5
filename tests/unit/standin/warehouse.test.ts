import { expect, test } from 'vitest'
import type { Params } from '../../../standin/rows.ts'
import { openBackend } from '../standin-data/backend.ts'

const sumOf = (entries: Params[]) => entries.reduce((sum, { amount }) => sum + amount, 0)

/** The shop whose goods come and go with tasks of its warehouse. */
function openWarehouse() {
  const { ask, world } = openBackend('002')
  const { id, ...goods } = ask('warehousedPage', { itemcode: 'HC00001', size: 1 }).records[0]
  const now = () => {
    const { stockqty, salesqty, stayonshelfqty, predeliqty } = ask('warehousemPage', {
      itemcode: 'HC00001',
      iszerostock: 1,
    }).records[0]
    return [stockqty, salesqty, stayonshelfqty, predeliqty]
  }
  const before = now()
  return {
    ask,
    world,
    line: { ...goods, unittotalqty: 5, qty: 5, price: 20, incost: 10, amount: 100 },
    /** Against the beginning: in stock, for sale, to be shelved, to be sent. */
    figures: () => now().map((figure, place) => figure - before[place]),
  }
}

test('goods that were bought lie on their shelf once they were put away, and what was missing when it turned up', () => {
  const { ask, line, figures } = openWarehouse()
  const { pincode } = ask('inmSave', { suppliercode: 'G0001', suppliername: '华岭', indList: [line] })
  ask('inmCheckBill', { pincode })
  expect(figures()).toEqual([0, 0, 5, 0])
  ask('inmunCheckBill', { pincode })
  expect(figures()).toEqual([0, 0, 0, 0])

  ask('inmCheckBill', { pincode })
  const task = { entermcode: ask('entermPage', { querykey: pincode, status: 0 }).records[0].entermcode }
  ask('entermCheck', { ...task, checkername: '曾国平', checkercode: 'Y011' })
  expect(() => ask('inmunCheckBill', { pincode })).toThrow('已开始')
  const found = ask('entermPage', { querykey: 'HC00001', size: 99 }).records
  expect(found.map(({ entermcode }: Params) => entermcode)).toContain(task.entermcode)
  const [{ id }] = ask('enterdPage1', task).records
  const count = (fields: Params) => ({ ...task, enterdList: [{ id, ...fields }] })
  expect(() => ask('entermCheckSave', count({ checkerqty: 4, checkerlackqty: 2 }))).toThrow('数量不正确')
  expect(() => ask('entermCheckFinish', count({ checkerqty: 3, checkerlackqty: 1 }))).toThrow('还没有处理完')
  ask('entermCheckFinish', count({ checkerqty: 4, checkerlackqty: 1 }))
  ask('entermReceive', task)
  expect(figures()).toEqual([0, 0, 5, 0])
  expect(() => ask('entermReceiveSave', count({ receiveqty: 5, receivelackqty: 0 }))).toThrow('只收到4')
  ask('entermRreceiveFinish', count({ receiveqty: 4, receivelackqty: 1, bin: 'A-01' }))
  expect(figures()).toEqual([4, 4, 0, 0])
  // Put into another bin than was proposed, they are no longer awaited in that one.
  const bins = ask('warehousedPage', { itemcode: 'HC00001', iszerostock: 1 }).records
  expect(bins.filter(({ stayonshelfqty }: Params) => stayonshelfqty < 0)).toEqual([])

  const place = { bin: 'A-01', location: line.location, locationcode: line.locationcode }
  ask('entermConfirmLack', { ...task, ...place })
  expect(figures()).toEqual([5, 5, 0, 0])
  expect(() => ask('entermConfirmLack', { ...task, ...place })).toThrow('状态已变更')
})

test('goods that were sold are kept until they are picked; what wasn’t found waits to be settled', () => {
  const { ask, line, figures } = openWarehouse()
  const { poutcode } = ask('outmSave', { customercode: 'K00001', customername: '顺发', outdList: [line] })
  ask('outmCheckBill', { poutcode })
  expect(figures()).toEqual([0, -5, 0, 5])
  const { leavemcode } = ask('leavemPage', { keyword: poutcode }).records[0]
  const pickmcode = ask('leavemSavePickm', { leavemcode, pickname: '曾国平', pickcode: 'Y011' })
  expect(() => ask('outmunCheckBill', { poutcode })).toThrow('已开始')
  ask('pickmStartPickm', { pickmcode })
  const [{ id }] = ask('pickmPagePickdList', { pickmcode }).records
  ask('pickmOrderPickingBatch', { pickmcode, pickingDetailDTOS: [{ id, qty: 3, missingqty: 2 }] })
  ask('pickmFinishPickm', { pickmcode })
  expect(figures()).toEqual([-3, -5, 0, 2])
  const { differencemcode } = ask('differencemPage', { status: 0 }).records[0]
  const [{ qty, returnqty }] = ask('outdReturnPage', { poutcode }).records
  expect([qty, returnqty]).toEqual([5, 2])
  ask('differencemConfirmLackDiff', { differencemcode })
  expect(figures()).toEqual([-3, -3, 0, 0])
})

test.each([
  ['before it is settled', false, {}, 0],
  ['paid at once', true, { acctype: '现金' }, -40.01],
  ['owed', true, { acctype: '月结', isarrear: 1 }, -40.01],
])('a sale charges what went out, and not what was missing: %s', (_when, isSettled, terms, back) => {
  const { ask, world, line } = openWarehouse()
  const outdList = [{ ...line, price: 20.0013, amount: 100.01 }]
  const { poutcode } = ask('outmSave', { customercode: 'K00001', customername: '顺发', ...terms, outdList })
  ask('outmCheckBill', { poutcode })
  if (isSettled) ask('outmSettleBill', { poutcode })
  const money = () => sumOf(world.table('accountlog')) + sumOf(world.table('cashlog'))
  const before = money()
  const { leavemcode } = ask('leavemPage', { keyword: poutcode }).records[0]
  const pickmcode = ask('leavemSavePickm', { leavemcode, pickname: '曾国平', pickcode: 'Y011' })
  ask('pickmStartPickm', { pickmcode })
  const [{ id }] = ask('pickmPagePickdList', { pickmcode }).records
  ask('pickmOrderPickingBatch', { pickmcode, pickingDetailDTOS: [{ id, qty: 3, missingqty: 2 }] })
  ask('pickmFinishPickm', { pickmcode })
  const { differencemcode } = ask('differencemPage', { status: 0 }).records[0]
  ask('differencemConfirmLackDiff', { differencemcode })
  const bill = ask('outmGetVoByFP', { poutcode })
  expect(bill).toMatchObject({ receivableamount: 60, totaldiscountamount: 0 })
  expect(bill.outdList).toMatchObject([{ qty: 3, unittotalqty: 3, amount: 60 }])
  expect(money() - before).toBeCloseTo(back, 6)
  expect(ask('outdReturnPage', { poutcode }).records[0]).toMatchObject({ qty: 3, returnqty: 0 })
})

test('a box is packed, sent and gone, and what didn’t fit waits for the next one', () => {
  const { ask } = openWarehouse()
  const group = ask('pickdGetCompnayPage').records.find((one: Params) => ask('pickdGetCompnayList', one).length)
  const waiting = () => ask('pickdGetCompnayList', group).reduce((sum: number, { qty }: Params) => sum + qty, 0)
  const before = waiting()
  ask('packagemSave', group)
  const box = () => ask('packagemGetDetailsList', group)[0]
  const { packagemcode } = box()
  expect(() => ask('packagemComplete', { packagemcode: [packagemcode] })).toThrow('还没有加入配件')
  const [first] = ask('pickdGetCompnayList', group)
  ask('packagemUpdate', { packagemcode, pickdid: first.id })
  expect(waiting()).toBe(before - first.qty)
  const [line] = ask('packagedGetDetailsList', { packagemcode })
  ask('packagemUpdate', { ...line, packageqty: 1 })
  ask('packagemComplete', { packagemcode: [packagemcode] })
  expect(waiting()).toBe(before - 1)
  ask('transportmSave', { ...group, carrycode: 'WL002', carryname: '顺途速递', packagemcodelist: [packagemcode] })
  expect(box().status).toBe('3')
  expect(ask('transportmPage', { status: 0 }).records[0]).toMatchObject({ totalqty: 1, carryname: '顺途速递' })
})
