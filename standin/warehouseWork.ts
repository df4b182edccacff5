import type { OperationName } from '../src/api/operations.ts'
import type { Call } from './call.ts'
import { openInbound, tasks } from './documents/inboundTasks.ts'
import { openOutbound, handlers as outbound, pickLists } from './documents/outboundTasks.ts'
import { handlers as packing } from './documents/packing.ts'
import { take } from './engine.ts'
import type { Past } from './past.ts'
import type { Params } from './rows.ts'
import { num } from './trade.ts'

/** The shop with a managed warehouse has tasks at every stage, short ones and long ones. */
function openShop(past: Past) {
  const { comno } = past.world.shops.find(({ haswms }) => haswms === '1') ?? {}
  const shelves = past.firm.stock.filter((row) => row.comno === comno)
  return {
    /** Lines with so many kinds of goods. */
    goods(count: number, most: number) {
      const first = past.roll(Math.max(shelves.length - count, 1))
      return shelves.slice(first, first + count).map((row) => past.lineOf(row, 1 + past.roll(most)))
    },
    calls: (count: number) =>
      past.calls(count).map((call): Call => ({ ...call, session: { usercode: 'Y001', comno: String(comno) } })),
  }
}
const checked = (bill: Params) => Object.assign(bill, { approval: 1 })

/** `buy` writes a purchase of these lines, and tells what of it is to come. */
export function seedInbound(past: Past, buy: (call: Call, lines: Params[]) => { bill: Params; lines: Params[] }) {
  const { goods, calls } = openShop(past)
  const inbound: [done: number, count: number][] = [
    [0, 3],
    [0, 300],
    [1, 4],
    [1, 300],
    [2, 3],
    [3, 5],
    [3, 120],
    [4, 4],
    [4, 2],
  ]
  const comes: OperationName[] = ['entermCheck', 'entermCheckFinish', 'entermReceive', 'entermRreceiveFinish']
  calls(inbound.length).forEach((call, at) => {
    const [done, count] = inbound[at]!
    // Of what comes in hundreds of kinds, there is one each.
    const bought = goods(count, count > 100 ? 1 : 8)
    // The same goods may stand on two lines.
    if (count === 4) bought.push({ ...bought[0] })
    const { bill, lines } = buy(call, bought)
    const task = openInbound(call, checked(bill), lines)
    for (const step of comes.slice(0, done)) {
      // Of the first goods one piece is missing.
      const enterdList = task.enterdList.map(({ id, qty }: Params, place: number) => {
        const lack = place ? 0 : 1
        return { id, checkerqty: qty - lack, checkerlackqty: lack, receiveqty: qty - lack, receivelackqty: lack }
      })
      take(tasks, step, { entermcode: task.entermcode, checkername: '曾国平', checkercode: 'Y011', enterdList }, call)
    }
  })
}

export function seedOutbound(past: Past, sell: (call: Call, lines: Params[]) => Params) {
  const { goods, calls } = openShop(past)
  const sold: [done: number, count: number][] = [
    [0, 2],
    [0, 4],
    [1, 3],
    [2, 5],
    [2, 120],
    [3, 3],
    [3, 2],
    [4, 2],
    [5, 3],
  ]
  calls(sold.length).forEach((call, at) => {
    const [done, count] = sold[at]!
    const bill = checked(sell(call, goods(count, 4)))
    const { leavemcode, compnaycode, receiveaddress } = openOutbound(call, bill)
    if (!done) return
    const pickmcode = outbound.leavemSavePickm?.({ leavemcode, pickname: '曾国平', pickcode: 'Y011' }, call)
    if (done > 1) take(pickLists, 'pickmStartPickm', { pickmcode }, call)
    if (done < 3) return
    const list = call.world.table('JH').find((one) => one.pickmcode === pickmcode)!
    const pickingDetailDTOS = list.pickdList.map(({ id, qty }: Params, place: number) => {
      const missingqty = place || count === 2 ? 0 : 1
      return { id, qty: qty - missingqty, missingqty }
    })
    take(pickLists, 'pickmOrderPickingBatch', { pickmcode, pickingDetailDTOS }, call)
    take(pickLists, 'pickmFinishPickm', { pickmcode }, call)
    if (done < 4) return
    packing.packagemSave?.(list, call)
    const box = call.world.table('packagem')[0]!
    const { packagemcode } = box
    const waiting = packing.pickdGetCompnayList?.({ compnaycode, receiveaddress }, call) as Params[]
    for (const { id } of waiting) packing.packagemUpdate?.({ packagemcode, pickdid: id }, call)
    const inside = packing.packagedGetDetailsList?.({ packagemcode }, call) as Params[]
    for (const line of inside) packing.packagemUpdate?.({ ...line, packageqty: num(line.qty) }, call)
    packing.packagemComplete?.({ packagemcode: [packagemcode] }, call)
    if (done < 5) return
    const carrier = { carryname: '顺途速递', carrycode: 'WL002', carryinvoiceno: 'SF1002003004' }
    packing.transportmSave?.(
      { ...list, ...carrier, transportname: '曾国平', goodsnumber: '1', packagemcodelist: [packagemcode] },
      call,
    )
  })
}
