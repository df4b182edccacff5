import { approve, checkGoods } from '../checking.ts'
import { create, type StoredDocument } from '../engine.ts'
import { reprice } from '../journals/stock.ts'
import type { Past } from '../past.ts'
import { cent } from '../seed/dice.ts'
import { num } from '../trade.ts'

const priceAdjustments: StoredDocument = {
  name: '调价单',
  code: 'P0605',
  is: ({ iscloud }) => Number(iscloud ?? 0) !== 1,
  number: ['ppriceadjustcode', 'TJ'],
  lines: 'priceadjustdList',
  operations: {
    save: 'priceadjustmSave',
    update: 'priceadjustmUpdate',
    load: 'priceadjustm',
    list: 'priceadjustmPage',
  },
  steps: {
    priceAjustmentAudit: {
      from: [0],
      to: 1,
      takes: ['remarks'],
      does(call, bill) {
        approve(call, bill)
        for (const line of bill.priceadjustdList)
          reprice(call, bill, line, {
            price: num(line.newprice),
            tradeprice: num(line.newtradeprice),
            refprice3: num(line.newrefprice3),
            transferprice: num(line.newtransferprice),
          })
      },
    },
  },
  search: ['ppriceadjustcode'],
  complete(lines) {
    checkGoods(lines, 'newprice', 'newtradeprice', 'newrefprice3', 'newtransferprice')
    return {}
  },
}
export const documents = [priceAdjustments]

/** The prices of today are those that came out of it. */
export function seed(past: Past) {
  for (const call of past.calls(6)) {
    const lines = past.lines(call, 1).map((line) => {
      const { price, tradeprice, refprice3, transferprice } = line
      return {
        ...line,
        salesqty: past.lying(call, line),
        newprice: price,
        newtradeprice: tradeprice,
        newrefprice3: refprice3,
        newtransferprice: transferprice,
        oldprice: cent(num(price) * 0.95),
        oldtradeprice: cent(num(tradeprice) * 0.95),
        oldrefprice3: refprice3,
        oldtransferprice: transferprice,
      }
    })
    const bill = create(priceAdjustments, { remarks: '随厂价调整', priceadjustdList: lines }, call)
    past.proceed(priceAdjustments, bill, call, 'priceAjustmentAudit')
    if (!bill.approval) past.raise(bill.priceadjustdList, ['oldprice', 'newprice'], ['oldtradeprice', 'newtradeprice'])
  }
}
