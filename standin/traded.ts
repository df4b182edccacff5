import type { Call } from './call.ts'
import { fullDay, runningDays } from './dates.ts'
import { accounts, sumUp } from './journals/accounts.ts'
import { cash } from './journals/cash.ts'
import { movements } from './journals/stock.ts'
import { byName, equals, groupBy, holds, inShop, narrow, type Params, type Tests } from './rows.ts'
import { cent } from './seed/dice.ts'
import { num, sum } from './trade.ts'
import { userOf } from './users.ts'
import type { World } from './world.ts'

/**
 * Lines of checked bills as the journals tell of them, the latest first. What came back counts below zero. Everything is
 * rounded here, so that sums are those of the figures that are shown.
 */
export interface TradedLine extends Params {
  docno: string
  docdate: string
  qty: number
  amount: number
  cost: number
}

export interface Trade {
  /** The function codes of its bills, and of those by which goods go back. */
  codes: readonly string[]
  /** What is shown of an entry: how many, for how much, and what they cost. */
  figures: (entry: Params) => Pick<TradedLine, 'qty' | 'amount' | 'cost'>
}
export const selling: Trade = {
  codes: ['P0401', 'P0501'],
  figures: ({ qty, amount, costamount }) => ({ qty: -qty, amount: cent(num(amount)), cost: cent(-costamount) }),
}
/** Freight that was spread over the goods is part of their cost; it doesn't come back with them. */
export const buying: Trade = {
  codes: ['P0201', 'P0301'],
  figures({ functioncode, qty, incost, costprice }) {
    const cost = cent(qty * num(functioncode === 'P0201' ? costprice || incost : incost))
    return { qty, amount: cost, cost }
  },
}

/** What became of the money, by the bill's number. */
function payments(world: World) {
  const settled = new Map([...accounts.standing(world), ...cash.standing(world)].map((entry) => [entry.docno, entry]))
  const owed = groupBy(accounts.entries(world), ({ debtcode }) => debtcode)
  return (docno: string) => {
    const { balance, discount } = sumUp(owed.get(docno) ?? [])
    const entry = settled.get(docno)
    return { approval: entry ? 2 : 1, balance, discount: cent(discount), ...(entry && { acctype: entry.acctype }) }
  }
}

/** The days that a report asks for: today, this week, this month, or from one to another. */
function daysOf({ type, startAppTime, endAppTime }: Params) {
  const running = { 1: 'day', 3: 'week', 4: 'month' }[String(type)] as Parameters<typeof runningDays>[0] | undefined
  return running ? runningDays(running) : [fullDay(startAppTime ?? ''), fullDay(endAppTime ?? '')]
}

const tests: Tests = {
  comno: inShop('comno'),
  approval: equals('approval'),
  balanceamount: ({ balance }, wanted) => (String(wanted) === '1') === balance > 0,
  ...byName(holds, 'poutcode pincode customername suppliername salesmanname buyername operatorname itemname itemcode'),
  itemnameApp: equals('itemname'),
  salesmannameApp: equals('salesmanname'),
  buyernameApp: equals('buyername'),
  operatornameApp: equals('operatorname'),
  customernameApp: equals('customername'),
  supplierApp: equals('suppliername'),
  attribute5: equals('attribute5'),
}

/** The lines that a report is about. Without a shop, these are all that the user may work in. */
export function traded({ codes, figures }: Trade, params: Params, { world, session }: Call): TradedLine[] {
  const paymentOf = payments(world)
  const [start = '', end = ''] = daysOf(params)
  const lines = movements(world)
    .filter(({ functioncode, docdate }) => {
      const day = docdate.slice(0, 10)
      return codes.includes(functioncode) && day >= start && (!end || day <= end)
    })
    .map((entry) => ({ ...entry, ...paymentOf(entry.docno), ...figures(entry) }))
  const comno = params.comno || userOf(world, session.usercode).shops.join()
  return narrow(lines, { ...params, comno }, tests).reverse()
}

/** A part as a text, such as "12.50%". */
export const share = (part: number, whole: number) => (whole ? `${((100 * part) / whole).toFixed(2)}%` : '')

/** What lines come to; what is owed counts once for each bill. */
export function comeTo(lines: TradedLine[]) {
  const bills = [...new Map(lines.map((line) => [line.docno, line])).values()]
  const amount = sum(lines, (line) => line.amount)
  const cost = sum(lines, (line) => line.cost)
  return {
    bills: bills.length,
    qty: sum(lines, (line) => line.qty),
    amount,
    cost,
    margin: cent(amount - cost),
    balance: sum(bills, (bill) => bill.balance),
    discount: sum(bills, (bill) => bill.discount),
  }
}

/** One row for each value of a field, the largest first. */
export const sumBy = (lines: TradedLine[], field: string) =>
  [...groupBy(lines, (line) => String(line[field] ?? '')).values()]
    .map((group) => ({ first: group[0] as TradedLine, ...comeTo(group) }))
    .sort((one, other) => other.amount - one.amount)
