import { type Handlers, refuse } from '../call.ts'
import { create, known, type StoredDocument, take } from '../engine.ts'
import { checkParty } from '../parties.ts'
import type { Past } from '../past.ts'
import { isGiven, type Params } from '../rows.ts'
import { cent } from '../seed/dice.ts'
import { checkFigures, num, sum } from '../trade.ts'
import { userOf } from '../users.ts'

/** Each line costs whole cents, before and after its discount. */
const priceOf = ({ price, qty }: Params, rest = 1) => cent(num(price) * num(qty) * rest)

export const quotations: StoredDocument = {
  name: '报价单',
  code: 'P0401',
  number: ['pquotationcode', 'BJ'],
  lines: 'detailList',
  operations: { update: 'quotationUpdate', load: 'quotation', list: 'quotationPage' },
  steps: {
    quotationVerify: { from: [0], to: 1, does: checkParty },
    quotationantiVerify: {
      from: [1, 2],
      to: 0,
      does({ world }, bill) {
        if (known(quotations, bill, world)?.approval === 2) refuse('报价单已转销售，不能反审核')
      },
    },
  },
  search: ['customername', 'pquotationcode', 'salesmanname'],
  complete(lines, { customercode }) {
    if (!isGiven(customercode)) refuse('客户不能为空')
    if (!lines.length) refuse('商品不能为空')
    checkFigures(lines)
    const totalpriceamount = sum(lines, (line) => priceOf(line, 1 - num(line.discountrate) / 100))
    return {
      totalqty: sum(lines, ({ qty }) => num(qty)),
      totalsumamount: sum(lines, (line) => priceOf(line)),
      totalpriceamount,
      totalamount: totalpriceamount,
    }
  },
}
export const documents = [quotations]

export const handlers: Handlers = {
  /** May check it in the same go. */
  quotationSave({ automaticaudit, ...sent }, call) {
    const { username: salesmanname, usercode: salesmancode } = userOf(call.world, call.session.usercode)
    const bill = create(quotations, { salesmanname, salesmancode, ...sent }, call)
    return automaticaudit ? take(quotations, 'quotationVerify', bill, call) : bill
  },
}

export function seed(past: Past) {
  for (const call of past.calls(14)) {
    const { username, usercode } = userOf(past.world, call.session.usercode)
    const { customercode, customername } = past.customerOf(call)
    const who = { customercode, customername, salesmanname: username, salesmancode: usercode }
    const bill = create(quotations, { ...who, ...past.terms(), detailList: past.lines(call, 6) }, call)
    past.proceed(quotations, bill, call, 'quotationVerify')
    if (bill.approval && !past.roll(3)) bill.approval = 2
  }
}
