import { expect, test } from 'vitest'
import { accounts, sumUp } from '../../../standin/journals/accounts.ts'
import { cash } from '../../../standin/journals/cash.ts'
import { stockEntries } from '../../../standin/journals/stock.ts'
import type { Params } from '../../../standin/rows.ts'
import type { World } from '../../../standin/world.ts'
import { openBackend } from '../standin-data/backend.ts'

const sum = (entries: readonly Params[], field: string) => entries.reduce((total, entry) => total + entry[field], 0)
const placeOf = ({ comno, locationcode, bin, itemcode }: Params) => [comno, locationcode, bin, itemcode].join()

/** Places whose figures aren't what the journal says. */
function wrongShelves(world: World) {
  const entries = new Map<string, Params[]>()
  for (const entry of stockEntries(world)) entries.set(placeOf(entry), [...(entries.get(placeOf(entry)) ?? []), entry])
  return world.stock.filter((row) => {
    const written = entries.get(placeOf(row)) ?? []
    const value = sum(written, 'costamount') - row.stockqty * row.costprice
    return (
      sum(written, 'qty') !== row.stockqty || row.stockqty !== row.salesqty + row.predeliqty || Math.abs(value) > 0.005
    )
  })
}
const books = (world: World) => ({
  goods: sum(stockEntries(world), 'qty'),
  value: Math.round(sum(stockEntries(world), 'costamount')),
  owed: sumUp(accounts.entries(world)).balance,
  money: Math.round(sum(cash.entries(world), 'amount')),
})
const entriesOf = (world: World) =>
  stockEntries(world).length + accounts.entries(world).length + cash.entries(world).length

const kinds = [
  { kind: 'sale', verb: 'outm', number: 'poutcode', lines: 'outdList', party: { customercode: 'K00001' } },
  { kind: 'purchase', verb: 'inm', number: 'pincode', lines: 'indList', party: { suppliercode: 'G0001' } },
] as const

test.each(kinds.flatMap((kind) => [0, 1].map((isarrear) => ({ ...kind, isarrear }))))(
  'figures are the sums of the journals, and a $kind that is taken back leaves nothing (on account: $isarrear)',
  ({ verb, number, lines, party, isarrear }) => {
    const { ask, world } = openBackend()
    expect(wrongShelves(world)).toEqual([])
    const [goods] = ask('warehousemPage', { salesqty: 1, iszerostock: 0 }).records
    const line = { ...goods, qty: 1, amount: 50, incost: 50 }
    const bill = { [number]: ask(`${verb}Save`, { ...party, isarrear, acctype: '现金', [lines]: [line] })[number] }
    const before = books(world)

    ask(`${verb}CheckBill`, bill)
    ask(`${verb}SettleBill`, bill)
    const after = books(world)
    expect(Math.abs(after.goods - before.goods)).toBe(1)
    expect([after.owed - before.owed, after.money - before.money].map(Math.round)).toEqual(isarrear ? [50, 0] : [0, 50])
    expect(wrongShelves(world)).toEqual([])

    const written = entriesOf(world)
    ask(`${verb}unSettleBill`, bill)
    ask(`${verb}unCheckBill`, bill)
    expect(books(world)).toEqual(before)
    expect(entriesOf(world)).toBe(written + 2)
    expect(wrongShelves(world)).toEqual([])
  },
)

test('goods that get another cost are worth it from then on', () => {
  const { ask, world } = openBackend()
  const { itemcode } = ask('warehousemPage', { salesqty: 1, iszerostock: 0 }).records[0]
  const value = () => sum(stockEntries(world), 'costamount')
  const before = value()
  ask('goodsUpdate', { itemmitemcode: itemcode, specificationshop: [{ costprice: 9999 }] })
  expect(value()).toBeGreaterThan(before)
  expect(wrongShelves(world)).toEqual([])
})

test('a corrected record of the stock has the place, the price and the cost that were typed', () => {
  const { ask, world } = openBackend()
  const [row] = ask('pageStcokm', { current: 1, size: 1, iszerostock: '0' }).records
  const typed = { location: '油品仓', locationcode: 'W02', bin: 'C-04', price: '31.5', costprice: '12.25' }
  ask('stcokmUpdate', { ...row, ...typed, itemname: '机油格' })
  const there = ask('pageStcokm', { itemcode: row.itemcode, locationcode: 'W02', bin: 'C-04' }).records
  expect(there).toMatchObject([{ itemname: '机油格', price: 31.5, costprice: 12.25, stockqty: row.stockqty }])
  expect(wrongShelves(world)).toEqual([])
})
