import { num, sum, tidy } from '@/common/figures'

/** How a payment and a discount are divided among open bills. */

export interface Part {
  /** What is open on the bill; below zero it is a credit. */
  balance: number
  /** How much of a credit may be used: all of it, or what was entered there. */
  credit: number
  /** What is let off now. */
  discount: number
  /** What is paid now; of a credit, what is used of it. */
  amount: number
}

const isCredit = ({ balance }: Part) => balance < 0

/** At first every bill is paid in full. */
export function partOf(balanceamount: unknown): Part {
  const balance = num(balanceamount)
  return { balance, credit: Math.min(balance, 0), discount: 0, amount: balance }
}

const creditsOf = (parts: readonly Part[]) => -sum(parts, ({ credit }) => credit)
/** What is owed on all of them, less the credits that are used. */
export const owedOn = (parts: readonly Part[]) =>
  tidy(sum(parts, ({ balance }) => Math.max(balance, 0)) - creditsOf(parts))
export const paidOn = (parts: readonly Part[]) => sum(parts, ({ amount }) => amount)

const clamp = (value: number, least: number, most: number) => Math.min(Math.max(value, least), Math.max(least, most))

/**
 * The nearest total that can be divided: at most what is owed, less the discount. Where the credits are more than the
 * debts, money is given back.
 */
export function possibleTotal(parts: readonly Part[], total: number, discount: number) {
  const owed = owedOn(parts)
  return owed < 0 ? clamp(total, -creditsOf(parts), 0) : clamp(total, 0, tidy(owed - discount))
}
export const isDiscountPossible = (parts: readonly Part[], total: number, discount: number) =>
  discount >= 0 && tidy(total + discount) <= owedOn(parts)

/**
 * Pays the bills one after the other, with the total and with the credits. Credits that aren't needed for that are used
 * less. The parts then add up to the total.
 */
export function spreadTotal(parts: readonly Part[], total: number): Part[] {
  let rest = tidy(total + creditsOf(parts))
  const take = (most: number) => {
    const taken = clamp(rest, 0, most)
    rest = tidy(rest - taken)
    return taken
  }
  const pay = (part: Part, amount: number) => (amount === part.amount ? part : { ...part, amount })
  const paid = parts.map((part) => (isCredit(part) ? part : pay(part, take(tidy(part.balance - part.discount)))))
  return paid.map((part) => (isCredit(part) ? pay(part, tidy(part.credit + take(-part.credit))) : part))
}

/** Lets bills off one after the other, each up to its balance. */
export function spreadDiscount(parts: readonly Part[], total: number): Part[] {
  let rest = total
  return parts.map((part) => {
    const discount = isCredit(part) ? 0 : clamp(rest, 0, part.balance)
    rest = tidy(rest - discount)
    return discount === part.discount ? part : { ...part, discount }
  })
}

/** What is entered for one bill. Nothing or too much brings back all that is due; a credit may be used in part. */
export function payPart(part: Part, entered: number): Part {
  const due = tidy(part.balance - part.discount)
  const isPossible = isCredit(part) ? entered <= 0 && entered >= due : entered > 0 && entered <= due
  const amount = isPossible ? entered : due
  return { ...part, amount, credit: isCredit(part) ? amount : 0 }
}
