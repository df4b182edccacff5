import { approve, checkGoods } from '../checking.ts'
import { create, type StoredDocument } from '../engine.ts'
import { reprice } from '../journals/stock.ts'
import type { Past } from '../past.ts'
import { cloudCustomer, cloudPlaces } from '../seed/cloud.ts'
import { cent } from '../seed/dice.ts'
import { num } from '../trade.ts'

/** What goods in the cloud warehouse are sold at, and what the cloud takes for them. Their other prices stay. */
const cloudPrices: StoredDocument = {
  name: '云仓调价单',
  code: 'P060502',
  is: ({ iscloud }) => Number(iscloud) === 1,
  number: ['ppriceadjustcode', 'YT'],
  lines: 'priceadjustdList',
  operations: {
    save: 'priceadjustmSave1',
    update: 'priceadjustmUpdate1',
    load: 'priceadjustm1',
    list: 'priceadjustmPage1',
  },
  steps: {
    priceAjustmentAudit1: {
      from: [0],
      to: 1,
      does(call, bill) {
        for (const { newprice, prefprice3, ...line } of bill.priceadjustdList)
          reprice(call, bill, line, { price: num(newprice), prefprice3: num(prefprice3) })
        approve(call, bill)
      },
    },
    priceAjustmentInvalid: { from: [0], to: -1 },
  },
  search: ['ppriceadjustcode'],
  complete(lines, { iscloud }) {
    checkGoods(lines)
    return { iscloud: num(iscloud) }
  },
}
export const documents = [cloudPrices]

export function seed(past: Past) {
  for (const call of past.calls(8)) {
    const place = past.of(cloudPlaces.filter(({ comno }) => comno === call.session.comno))
    const shelves = past.firm.cloudStock.filter(({ locationcode }) => locationcode === place.locationcode)
    const { id, ...row } = past.of(shelves)
    // The prices of today are those that came out of it.
    const line = {
      ...row,
      ...{ newprice: row.price, oldprice: cent(num(row.price) * 0.95) },
      ...{ oldprefprice3: cent(num(row.prefprice3) * 0.95) },
    }
    const sent = { ...cloudCustomer(place, past.world.customers), iscloud: 1, remarks: '', priceadjustdList: [line] }
    const bill = create(cloudPrices, sent, call)
    past.proceed(cloudPrices, bill, call, 'priceAjustmentAudit1')
    if (!bill.approval) past.raise(bill.priceadjustdList, ['oldprice', 'newprice'], ['oldprefprice3', 'prefprice3'])
  }
}
