import { type Call, refuse, timeOf } from './call.ts'
import type { Params } from './rows.ts'
import { userOf } from './users.ts'

/** What documents of the stock have in common. */

export function checkGoods(lines: Params[]) {
  if (!lines.length) refuse('商品不能为空')
}

/** Who has checked it, and when. */
export function approve(call: Call, bill: Params) {
  bill.approvername = userOf(call.world, call.session.usercode).username
  bill.approvaldate = timeOf(call)
}
