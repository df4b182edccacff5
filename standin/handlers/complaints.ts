import { type Call, type Handlers, refuse, timeOf } from '../call.ts'
import type { Past } from '../past.ts'
import { byName, dayTests, equals, holds, narrow, type Params, paged, recordOf } from '../rows.ts'
import type { Dictionary } from '../seed/dictionaries.ts'
import { userOf } from '../users.ts'

/** Customers complain about orders, and the shop about those of its customers. Each side once. */

const complaints = ({ world }: Call) => world.table('complaints')
const find = (call: Call, { code, functionCode, complaintSource }: Params) =>
  complaints(call).find(
    (one) =>
      one.code === code && one.functionCode === functionCode && String(one.complaintSource) === String(complaintSource),
  )

function lodge(sent: Params, call: Call) {
  if (find(call, sent)) refuse('该订单已投诉')
  const id = call.world.nextId('complaints')
  const complaint = {
    ...recordOf(sent),
    id,
    comno: sent.comno,
    comnoname: call.world.shops.find(({ comno }) => comno === sent.comno)?.name,
    complaintNo: `TS${timeOf(call).slice(2, 10).replace(/-/g, '')}${id}`,
    complaintStatus: '0',
  }
  complaints(call).unshift(complaint)
  return complaint
}
function dispose({ complaintNo, ...sent }: Params, call: Call) {
  const complaint = complaints(call).find((one) => one.complaintNo === complaintNo) ?? refuse('投诉不存在')
  if (complaint.complaintStatus !== '0') refuse('投诉已处理，请刷新后重试')
  const { disposeWay, disposeResult, disposeRemarks, disposeName, disposeDate } = sent
  const disposal = { disposeWay, disposeResult, disposeRemarks, disposeName, disposeDate }
  return Object.assign(complaint, disposal, { complaintStatus: '1' })
}

export const handlers: Handlers = {
  complaintSelectOne: (params, call) => find(call, params) ?? null,
  complaintSave: lodge,
  complaintDispose: dispose,
  /** Those of all shops that the user works in. */
  complaintPage(params, call) {
    const { shops } = userOf(call.world, call.session.usercode)
    const tests = {
      ...byName(holds, 'code handPhone customerName'),
      ...byName(equals, 'complaintSource complaintStatus'),
      ...dayTests('complaintDate'),
    }
    return paged(
      narrow(
        complaints(call).filter(({ comno }) => shops.includes(comno)),
        params,
        tests,
      ),
      params,
    )
  },
}

export function seed({ calls, of, roll, firm, world }: Past) {
  const words = (id: number) =>
    (world.table<Dictionary>('customer').find((one) => one.id === id)?.children ?? []).map(({ name }) => name)
  const said = ['客户着急用车，请尽快处理', '包装完好，打开后发现破损', '', '型号和下单时不一致']
  for (const [place, call] of calls(27).entries()) {
    const { customercode, customername, handphone, linkman } = of(firm.customers.slice(0, 60))
    const complaint = lodge(
      {
        code: `DD${String(call.at).slice(2, 10).replace(/-/g, '')}${1000 + place}`,
        functionCode: of(['C0144', 'C0145', 'C0146', 'C0146', 'C0147', 'C0148']),
        complaintSource: 1,
        comno: call.session.comno,
        complaintAppeal: of(words(12)),
        complaintReason: of(words(13)),
        complaintRemarks: of(said),
        complaintDate: call.at,
        ...{ customerCode: customercode, customerName: customername, handPhone: handphone, linkman },
        model: '',
        images: [],
      },
      call,
    )
    if (place < 20 && roll(4))
      dispose(
        {
          complaintNo: complaint.complaintNo,
          disposeWay: of(words(14)),
          disposeResult: of(words(15)),
          disposeRemarks: '已电话联系客户',
          disposeName: userOf(world, call.session.usercode).username,
          disposeDate: call.at,
        },
        call,
      )
  }
}
