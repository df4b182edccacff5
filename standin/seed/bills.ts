import type { Call, Params } from '../call.ts'
import { daysAgo } from '../dates.ts'
import { check, create, purchases, sales, settle } from '../handlers/bills.ts'
import type { World } from '../world.ts'

/** The bills of the last weeks, made the way the app makes them, in every state. */
export function writeBills(world: World) {
  let state = 11
  const roll = (below: number) => {
    state = (Math.imul(state, 1_103_515_245) + 12_345) >>> 0
    return Math.floor((state / 2 ** 32) * below)
  }
  const staff = world.users.slice(0, 4)
  const pick = <Value>(list: Value[]) => list[roll(list.length)] as Value

  for (let number = 130; number > 0; number--) {
    const comno = number % 4 ? '001' : '002'
    const user = pick(staff)
    const call: Call = { world, origin: '', session: { usercode: user.usercode, comno } }
    const shelf = world.stock.filter((row) => row.comno === comno && row.salesqty > 8)
    const rows = Array.from({ length: 1 + roll(5) }, () => pick(shelf))
    const days = Math.floor(number ** 2 / 500)
    const isPurchase = number % 5 === 0
    const kind = isPurchase ? purchases : sales
    const party = pick(isPurchase ? world.suppliers : world.customers.slice(0, 200))
    const acctype = pick(['现金', '微信', '月结'])
    const lines = rows.map((row): Params => {
      const qty = 1 + roll(isPurchase ? 20 : 4)
      const { id, comno: _, salesqty, stockqty, ...goods } = row
      return {
        ...goods,
        unittotalqty: qty,
        qty,
        nowprice: row.price,
        falseprice: row.price,
        nowcostprice: row.costprice,
        nowincostamount2: row.costprice,
        discountrate: 0,
        amount: Math.round(row.price * qty * 100) / 100,
      }
    })
    const bill = create(kind, call, {
      [kind.party]: party.customercode,
      [isPurchase ? 'suppliername' : 'customername']: party.customername,
      [isPurchase ? 'buyername' : 'salesmanname']: user.username,
      [isPurchase ? 'buyercode' : 'salesmancode']: user.usercode,
      acctype,
      isarrear: acctype === '月结' ? 1 : 0,
      invoicetype: '收据',
      taxrate: '1.00',
      remarks: '',
      docdate: daysAgo(days, number * 37),
      [kind.lines]: lines,
    })
    if (number % 6 === 1) continue
    check(kind, call, { [kind.number]: bill[kind.number] })
    if (number % 6 !== 2) settle(kind, call, { [kind.number]: bill[kind.number] })
  }
  world.outm.sort((a, b) => b.docdate.localeCompare(a.docdate))
  world.inm.sort((a, b) => b.docdate.localeCompare(a.docdate))
}
