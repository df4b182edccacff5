import { now } from './dates.ts'
import { accounts } from './journals/accounts.ts'
import type { World } from './world.ts'

/** An article in so many bins, whose code others contain, and a customer who owes so many bills. */
export const grown = { itemcode: 'HC00', bins: 300, customercode: 'K0', bills: 5000 }

/** The firm as it is after five years, with so many articles. */
export function grow(world: World, articles: number) {
  const [row] = world.stock
  const [item] = world.items
  const [customer] = world.customers
  if (!row || !item || !customer) return
  const { comno } = row
  const put = (itemcode: string, bin: string) =>
    world.stock.push({ ...row, id: world.nextId('stock'), itemcode, itemname: `${row.itemname} ${itemcode}`, bin })
  for (let number = 0; number < articles; number++) {
    const itemcode = `HC${String(number).padStart(6, '0')}`
    world.items.push({ ...item, id: world.nextId('items'), itemmitemcode: itemcode })
    put(itemcode, `G-${number % 1000}`)
  }
  for (let bin = 1; bin <= grown.bins; bin++) put(grown.itemcode, `R-${bin}`)
  world.items.push({ ...item, id: world.nextId('items'), itemmitemcode: grown.itemcode })

  const { customercode } = grown
  const who = { customercode, customername: '老主顾汽修' }
  world.customers.push({ ...customer, ...who, id: world.nextId('customers') })
  const call = { world, session: { usercode: 'Y001', comno }, origin: '' }
  for (let place = 1; place <= grown.bills; place++) {
    const docno = `XSG${String(place).padStart(6, '0')}`
    const bill = { ...who, docno, functioncode: 'P0401', comno, docdate: now() }
    accounts.add(call, bill, { kind: 'debt', amount: 100 + place, debtcode: docno })
  }
}
