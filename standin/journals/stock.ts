import { type Call, refuse, timeOf } from '../call.ts'
import { isGiven, type Params } from '../rows.ts'
import { cloudAt } from '../seed/cloud.ts'
import { cent, inAll } from '../seed/dice.ts'
import { pricesOf, type StockRow, stockRow } from '../seed/goods.ts'
import type { World } from '../world.ts'
import { openJournal } from './journal.ts'

/**
 * Goods that come, go and change their value. The figures in the table of stock are the sums of this journal; only this
 * file can write them.
 */
interface Movement extends Params {
  itemcode: string
  location: string
  locationcode: string
  bin?: string
  /** In base units; negative for what leaves. */
  qty: number
  /** What all of it costs; without it, what such goods cost on the shelf. It is booked in whole cents, as reports add it up. */
  worth?: number
}
/** The sums, as only this file sees them. */
interface Figures {
  stockqty: number
  salesqty: number
  costprice: number
  bin: string
  /** When something came last, and left last. */
  lastindate?: string
  lastoutdate?: string
}
const journal = openJournal<Movement & { costamount: number }>('stocklog', 'qty')
export const stockEntries = journal.entries
export const movements = journal.standing
/**
 * Where warehouse tasks follow a bill, it is one thing that goods are bought and sold, and another that they come and go:
 * this journal has only the first.
 */
const tradeJournal = openJournal<Movement & { costamount: number }>('tradelog', 'qty')
/** What was bought and sold, the earliest first. */
export const dealings = (world: World) =>
  [...movements(world), ...tradeJournal.standing(world)].sort((one, other) =>
    one.accountdate.localeCompare(other.accountdate),
  )
/** What goods were traded at, the latest first. */
export const trades = (world: World, functioncode: string, itemcode: unknown) =>
  dealings(world)
    .filter((entry) => entry.functioncode === functioncode && entry.itemcode === itemcode)
    .reverse()

const placeOf = ({ comno, locationcode, bin = '', itemcode }: Params) => `${comno} ${locationcode} ${bin} ${itemcode}`

const rowsAt = (world: World, { locationcode }: Params) => (cloudAt(locationcode) ? world.cloudStock : world.stock)

const itemOf = (world: World, { itemcode }: Params) =>
  world.items.find(({ itemmitemcode }) => itemmitemcode === itemcode)
const isUniform = (item: Params | undefined, { locationcode }: Params) =>
  Number(item?.itemmispriceuniform) === 1 && !cloudAt(locationcode)
/**
 * Where goods have the same prices: in their shop, or in all of them. In the cloud warehouse each customer's have prices of
 * their own.
 */
export function pricedAlike(world: World, goods: Params) {
  const field = cloudAt(goods.locationcode) ? 'locationcode' : 'comno'
  const isEverywhere = isUniform(itemOf(world, goods), goods)
  return rowsAt(world, goods).filter(
    (row) => row.itemcode === goods.itemcode && (isEverywhere || row[field] === goods[field]),
  )
}

/**
 * What leaves without naming its place is taken where enough of it lies; what comes may be the first of its kind there.
 * New goods are listed before they have a bin: the first to come give it to them.
 */
function shelfOf(world: World, { itemname, qty, ...movement }: Movement) {
  const { itemcode, location, locationcode, comno, bin = '' } = movement
  const rows = rowsAt(world, movement)
  const isThere = (row: StockRow) => !isGiven(locationcode) || row.locationcode === locationcode
  const shelves = rows.filter((row) => row.itemcode === itemcode && isThere(row) && row.comno === comno)
  const known = shelves.find((row) => row.bin === bin)
  if (known) return known
  const [first] = shelves
  if (first && qty > 0 && !first.bin && !first.stockqty && !first.lastindate) {
    first.bin = bin
    return first
  }
  if (first && (qty <= 0 || !bin)) return shelves.find(({ salesqty }) => salesqty + qty >= 0) ?? first
  const item = itemOf(world, movement)
  if (qty < 0 || !item || !isGiven(locationcode)) refuse(`${itemname}在${location || '这个仓库'}没有库存`)
  const row = stockRow(item, { location, locationcode, comno }, world.nextId('stock'), bin)
  if (rows === world.cloudStock) row.iscloud = 1
  Object.assign(row, pricesOf(pricedAlike(world, row)[0] ?? row))
  rows.push(row)
  return row
}

/** The shelf of a line that was made of it, in the document's shop. */
export const shelfAt = (world: World, { comno }: Params, line: Params) =>
  rowsAt(world, line).find((row) => placeOf(row) === placeOf({ ...line, comno })) ??
  refuse(`${line.itemname}已不在${line.location}${line.bin}`)

const shelfFields = ({ itemcode, itemname, unit, location, locationcode, comno, bin }: StockRow) => ({
  itemcode,
  itemname,
  unit,
  location,
  locationcode,
  comno,
  bin,
})

/** What a movement adds to the value of a shelf. Where nothing is left, nothing is worth anything. */
function addedValue(
  { qty, worth = Number.NaN }: Movement,
  { stockqty, costprice }: Pick<Figures, 'stockqty' | 'costprice'>,
) {
  const isSound = stockqty >= 0 && stockqty + qty > 0 && stockqty * costprice + worth >= 0
  return isSound ? worth : qty * costprice
}

/** What can be sold of it, place by place: first where it was to be taken, then elsewhere in the shop. */
function whereLeft(world: World, shelf: StockRow) {
  const others = rowsAt(world, shelf).filter(
    (row) => row !== shelf && row.comno === shelf.comno && row.itemcode === shelf.itemcode && row.salesqty > 0,
  )
  return [shelf, ...others].map(({ location, bin, salesqty }) => `${location}${bin ?? ''}可售数${salesqty}`).join('，')
}

function move(call: Call, bill: Params, lines: Movement[]) {
  const moves = lines.map((line) => ({ line, shelf: shelfOf(call.world, line) }))
  const left = new Map(moves.map(({ shelf }) => [shelf, shelf.salesqty]))
  for (const { line, shelf } of moves) {
    const rest = inAll(left.get(shelf) ?? 0, line.qty)
    // In the past there was enough of everything, see `openShelves`.
    if (rest < 0 && !call.at) refuse(`${line.itemname}库存不足，${whereLeft(call.world, shelf)}`)
    left.set(shelf, rest)
  }
  for (const { line, shelf } of moves as { line: Movement; shelf: StockRow & Figures }[]) {
    const costamount = cent(addedValue(line, shelf))
    const { worth, ...entry } = line
    const { location, locationcode, bin } = shelf
    journal.add(call, bill, { ...entry, location, locationcode, bin, costamount })
    const value = shelf.stockqty * shelf.costprice + costamount
    shelf.stockqty = inAll(shelf.stockqty, line.qty)
    shelf.salesqty = inAll(shelf.salesqty, line.qty)
    if (worth !== undefined && shelf.stockqty > 0) shelf.costprice = Number((value / shelf.stockqty).toFixed(6))
    if (call.at || !line.qty) continue
    if (line.qty > 0) Object.assign(shelf, { lastindate: timeOf(call), turnoverDays: 0 })
    else Object.assign(shelf, { lastoutdate: timeOf(call), instockDays: 0 })
  }
}
/** Books what comes to the document's shop and what leaves it: all lines or none. */
export const moveGoods = (call: Call, bill: Params, lines: Movement[]) =>
  move(
    call,
    bill,
    lines.map((line) => ({ ...line, comno: bill.comno })),
  )
/** Goods are bought or sold, and a task of the warehouse will move them. */
export function bookTrade(call: Call, bill: Params, lines: Movement[]) {
  for (const { worth, ...line } of lines) {
    const { costprice } = shelfOf(call.world, { ...line, comno: bill.comno })
    tradeJournal.add(call, bill, { ...line, costamount: cent(worth ?? line.qty * costprice) })
  }
}
export const unbookTrade = (call: Call, bill: Params) => tradeJournal.reverse(call, bill)

/**
 * How much of a bill's line has come or gone, in base units. Where a warehouse moves the goods some may have been missing;
 * elsewhere all of them went with the bill.
 */
export function countMoved(world: World) {
  const managed = new Set(tradeJournal.standing(world).map(({ docno }) => docno))
  const counts = new Map<string, number>()
  for (const { docno, billindexid, qty } of movements(world)) {
    const line = `${docno} ${billindexid}`
    counts.set(line, inAll(counts.get(line) ?? 0, Math.abs(qty)))
  }
  return (docno: string, { indexid, qty }: Params) =>
    managed.has(docno) ? (counts.get(`${docno} ${indexid}`) ?? 0) : Number(qty)
}

/** Goods that are kept for somebody until they leave, or no longer. Tells where they lie. */
export function reserveGoods(call: Call, { comno }: Params, lines: Movement[], sign: 1 | -1) {
  const kept = lines.map((line) => {
    const shelf = shelfOf(call.world, { ...line, comno, qty: -line.qty }) as StockRow & Figures
    return { line, shelf }
  })
  const left = new Map(kept.map(({ shelf }) => [shelf, shelf.salesqty]))
  for (const { line, shelf } of kept) {
    const rest = inAll(left.get(shelf) ?? 0, -sign * line.qty)
    if (rest < 0 && !call.at) refuse(`${line.itemname}库存不足，${whereLeft(call.world, shelf)}`)
    left.set(shelf, rest)
  }
  for (const { line, shelf } of kept) {
    shelf.predeliqty = inAll(shelf.predeliqty, sign * line.qty)
    shelf.salesqty = inAll(shelf.salesqty, -sign * line.qty)
  }
  return kept.map(({ shelf: { bin, location, locationcode } }) => ({ bin, location, locationcode }))
}

/** Goods that are on their way to a shelf, or no longer. */
export function expectGoods(call: Call, { comno }: Params, lines: Movement[], sign: 1 | -1) {
  for (const line of lines) {
    const shelf = shelfOf(call.world, { ...line, comno })
    shelf.stayonshelfqty = inAll(shelf.stayonshelfqty, sign * line.qty)
  }
}

const reverse = (call: Call, bill: Params, entries: ReturnType<typeof journal.counterEntries>) =>
  move(
    call,
    bill,
    entries.map((entry) => ({ ...entry, worth: -entry.costamount })),
  )
/** Takes back what the document has moved. */
export const moveBack = (call: Call, bill: Params) => reverse(call, bill, journal.counterEntries(call.world, bill))
/** Takes back only what it has brought. */
export const takeOut = (call: Call, bill: Params) =>
  reverse(
    call,
    bill,
    journal.counterEntries(call.world, bill).filter(({ qty }) => qty < 0),
  )

/** Goods have other prices from now on. */
export function setPrices(world: World, goods: Params, prices: Params) {
  for (const row of pricedAlike(world, goods)) Object.assign(row, prices)
  const item = itemOf(world, goods)
  if (isUniform(item, goods)) Object.assign(item?.specificationshop[0], prices)
}
/** The same by a document about prices. It stands among what happened to the goods. */
export function reprice(call: Call, bill: Params, { itemcode, itemname, unit, ...line }: Params, prices: Params) {
  const { location = '', locationcode = '' } = line
  if (!itemOf(call.world, { itemcode })) refuse(`${itemname}不存在`)
  setPrices(call.world, { itemcode, locationcode, comno: bill.comno }, prices)
  journal.add(call, bill, { ...line, itemcode, itemname, unit, location, locationcode, qty: 0, costamount: 0 })
}

/** What lies there has another cost from now on. */
export function revalue(call: Call, bill: Params, row: StockRow, costprice: number, was = row.costprice) {
  const costamount = cent((costprice - was) * row.stockqty)
  if (costamount) journal.add(call, bill, { ...shelfFields(row), qty: 0, costamount })
  const shelf = row as Pick<Figures, 'costprice'>
  shelf.costprice = costprice
}

/**
 * The goods that the firm began with. Whatever the past brought, there are as many today as it was described with; more
 * only where more was bought lately.
 */
export function openShelves(call: Call) {
  const nothing = { qty: 0, bought: 0, costamount: 0 }
  const past = new Map<string, typeof nothing>()
  for (const entry of stockEntries(call.world)) {
    const sum = past.get(placeOf(entry)) ?? { ...nothing }
    sum.qty += entry.qty
    sum.bought += Math.max(0, entry.qty)
    sum.costamount += entry.costamount
    past.set(placeOf(entry), sum)
  }
  for (const row of [...call.world.stock, ...call.world.cloudStock]) {
    const { qty, bought, costamount } = past.get(placeOf(row)) ?? nothing
    const shelf = row as Pick<Figures, 'stockqty' | 'salesqty'>
    shelf.stockqty = Math.max(row.stockqty - qty, bought, row.predeliqty)
    shelf.salesqty = shelf.stockqty - row.predeliqty
    const opening = { docno: '期初', functioncode: '', comno: row.comno, docdate: call.at }
    journal.add(call, opening, {
      ...shelfFields(row),
      qty: row.stockqty - qty,
      costamount: cent(row.stockqty * row.costprice - costamount),
    })
  }
}
