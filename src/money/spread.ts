import { num, sum } from '@/common/figures'
import { roundToCents } from '@/common/money'

/** A bill's part of a payment and a discount that are divided among open bills, in whole cents. */
export interface Part {
  /** What is owed on the bill. Negative: a credit. */
  balance: number
  /** How much of a credit may be used: all of it, or the typed amount. */
  credit: number
  /** The discount. */
  discount: number
  /** The amount that was typed for this bill. It stays as long as the total allows. */
  typed?: number
  /** What is paid now, or used of a credit. */
  amount: number
}

const isCredit = ({ balance }: Part) => balance < 0
/** What is left to pay of a bill. */
const dueOn = ({ balance, discount }: Part) => roundToCents(balance - discount)

/** The part of a bill at the start: it is paid in full. What was let off before has left its balance already. */
export function partOf(balanceamount: unknown): Part {
  const balance = roundToCents(num(balanceamount))
  return { balance, credit: Math.min(balance, 0), discount: 0, amount: balance }
}

const creditsOf = (parts: readonly Part[]) => -sum(parts, ({ credit }) => credit)
/** The sum that is owed, less the credits that are used. */
export const owedOn = (parts: readonly Part[]) =>
  roundToCents(sum(parts, ({ balance }) => Math.max(balance, 0)) - creditsOf(parts))
export const paidOn = (parts: readonly Part[]) => roundToCents(sum(parts, ({ amount }) => amount))
export const letOffOn = (parts: readonly Part[]) => roundToCents(sum(parts, ({ discount }) => discount))

const clamp = (value: number, least: number, most: number) => Math.min(Math.max(value, least), Math.max(least, most))

/**
 * The nearest total that can be divided: at most what is owed, less the discount. Negative if the credits are more than
 * the debts: then money is paid back.
 */
export function possibleTotal(parts: readonly Part[], total: number, discount: number) {
  const owed = owedOn(parts)
  return owed < 0 ? clamp(total, -creditsOf(parts), 0) : clamp(total, 0, roundToCents(owed - discount))
}
/** Whether so much can be let off. The total may have to be lowered for it. */
export function isDiscountPossible(parts: readonly Part[], discount: number) {
  const owed = owedOn(parts)
  return discount >= 0 && discount <= (owed < 0 ? roundToCents(owed + creditsOf(parts)) : owed)
}

/** Divides an amount, one share after the other up to its limit. Each round has higher limits. */
function divide(amount: number, ...rounds: number[][]) {
  let rest = amount
  const shares = (rounds[0] ?? []).map(() => 0)
  for (const limits of rounds)
    limits.forEach((limit, place) => {
      const more = clamp(rest, 0, roundToCents(limit - (shares[place] ?? 0)))
      shares[place] = roundToCents((shares[place] ?? 0) + more)
      rest = roundToCents(rest - more)
    })
  return { shares, rest }
}
/** A limit for each bill, and 0 for credits. */
const onBills = (parts: readonly Part[], limitOf: (part: Part) => number) =>
  parts.map((part) => (isCredit(part) ? 0 : limitOf(part)))

/**
 * Divides the total and the credits among the bills: first the amounts that were typed for a bill, then the others in
 * their order. If less of the credits is needed, less is used. The parts add up to the total.
 */
export function spreadTotal(parts: readonly Part[], total: number): Part[] {
  const due = onBills(parts, dueOn)
  const entered = onBills(parts, (part) => Math.min(part.typed ?? 0, dueOn(part)))
  const others = onBills(parts, (part) => Math.min(part.typed ?? dueOn(part), dueOn(part)))
  const paid = divide(roundToCents(total + creditsOf(parts)), entered, others, due)
  const unused = divide(
    paid.rest,
    parts.map(({ credit }) => -credit),
  )
  return parts.map((part, place) => {
    const amount = isCredit(part) ? roundToCents(part.credit + (unused.shares[place] ?? 0)) : (paid.shares[place] ?? 0)
    return amount === part.amount ? part : { ...part, amount }
  })
}

/**
 * Divides a discount among the bills in their order, each up to its balance. Whoever has rounded off the amount of a bill
 * means that one, so it comes first. Typed amounts stay: the other bills keep enough to take the rest of the `total`.
 */
export function spreadDiscount(parts: readonly Part[], discount: number, total: number): Part[] {
  const besideTyped = onBills(parts, ({ balance, typed }) => (typed ? roundToCents(balance - typed) : 0))
  const others = onBills(parts, ({ balance, typed }) => (typed ? 0 : balance))
  const paidOnOthers = total + creditsOf(parts) - sum(parts, ({ typed = 0 }) => typed)
  const spare = divide(roundToCents(sum(others, num) - paidOnOthers), others).shares
  const { shares } = divide(
    discount,
    besideTyped.map((limit) => (limit <= discount ? limit : 0)),
    besideTyped.map((limit, place) => limit + (spare[place] ?? 0)),
    onBills(parts, ({ balance }) => balance),
  )
  return parts.map((part, place) => {
    const discount = shares[place] ?? 0
    return discount === part.discount ? part : { ...part, discount }
  })
}

/** Sets the amount typed for a bill. Nothing, or too much, sets all that is due. A credit can be used in part. */
export function payPart(part: Part, entered: number): Part {
  const due = dueOn(part)
  if (isCredit(part)) {
    const amount = entered <= 0 && entered >= due ? entered : due
    return { ...part, amount, credit: amount }
  }
  const amount = entered > 0 && entered <= due ? entered : due
  return { ...part, amount, credit: 0, typed: entered > 0 ? amount : undefined }
}
