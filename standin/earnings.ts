import type { Call } from './call.ts'
import { fullDay } from './dates.ts'
import { cent } from './seed/dice.ts'
import { sum } from './trade.ts'
import { selling, traded } from './traded.ts'
import { ofOwnShops } from './users.ts'

/**
 * What members of staff earn: a part of what they sell, and of what the repair shop takes in. Each way to earn has its
 * rule: a percentage of the money (`amountType` 0 or 1), or a fixed amount (3).
 */
export const ways = {
  sale: { field: 'saleDeduct', role: 1, scheme: '配件销售提成', amountType: 1, number: 3 },
  repair: { field: 'mainworkerDeduct', role: 2, scheme: '维修工时提成', amountType: 1, number: 12 },
  reception: { field: 'recpersonDeduct', role: 3, scheme: '接待提成', amountType: 3, number: 5 },
  care: { field: 'relasalesDeduct', role: 4, scheme: '客户维护提成', amountType: 1, number: 2 },
  package: { field: 'mamberDeduct', module: 3, scheme: '套餐提成', amountType: 0, number: 5 },
  card: { field: 'valuecardDeduct', module: 4, scheme: '储值提成', amountType: 3, number: 20 },
} as const
export type Way = keyof typeof ways

export interface Earning {
  way: Way
  username: string
  usercode: string
  comno: string
  /** When the money came. */
  date: string
  billcode: string
  /** Of the item or the service, and its kind. */
  name: string
  code: string
  type: string
  registerno: string
  amount: number
  cost: number
  commission: number
}

const commissionOf = (way: Way, amount: number) => {
  const { amountType, number } = ways[way]
  return amountType === 3 ? Math.sign(amount) * number : cent((amount * number) / 100)
}

function fromSales(call: Call): Earning[] {
  const users = new Map(call.world.users.map(({ username, usercode }) => [username, usercode]))
  return traded(selling, {}, call).flatMap((line) => {
    const { salesmanname: username, comno, docno, itemname, itemcode, attribute5, off, cost } = line
    const usercode = users.get(username)
    if (!usercode) return []
    // What was let off isn't earned.
    const amount = cent(line.amount - off)
    const goods = { name: itemname, code: itemcode, type: attribute5, registerno: line.registerno ?? '' }
    const earned = { amount, cost, commission: commissionOf('sale', amount) }
    return [{ way: 'sale', username, usercode, comno, date: line.accountdate, billcode: docno, ...goods, ...earned }]
  })
}

/** All of a month, or of one of its days. */
export function earnings(call: Call, { year, month, day }: { year: unknown; month: unknown; day?: unknown }) {
  const wanted = fullDay([year, month, ...(day ? [day] : [])].join('-'))
  const fromRepairs = ofOwnShops(call.world.table<Omit<Earning, 'commission'>>('repairs'), call).map((work) => ({
    ...work,
    commission: commissionOf(work.way, work.amount),
  }))
  return [...fromSales(call), ...fromRepairs].filter(({ date }) => date.startsWith(wanted))
}

export const comeTo = (earned: readonly Earning[]) => ({
  amount: sum(earned, ({ amount }) => amount),
  commission: sum(earned, ({ commission }) => commission),
})
