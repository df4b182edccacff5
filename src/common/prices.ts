import type { CallName } from '@/api'
import { operations } from '@/api/operations'
import type { Sight } from '@/runtime/unseen'
import { seesCosts } from './role'
import { $sys } from './sys'

/** The right that a user needs to see a price of goods, in the stock, in pickers and on bills. */
const rights: Partial<Record<string, string>> = {
  price: 'sys:7828',
  transferprice: 'sys:7829',
  tradeprice: 'sys:5140',
  prefprice1: 'sys:7850',
  prefprice2: 'sys:7851',
}
export function seesPrice(field: string) {
  const right = rights[field]
  return isCost(field) ? seesCosts() : !right || $sys(right)
}

/**
 * What goods cost, and what follows from it. Documents about costs have numbers with that word, and roles their limits.
 */
export const isCost = (field: string) =>
  (/cost(price|amount|profit|loss)?(all)?\d?$/i.test(field) && !/(see|below)cost/i.test(field)) ||
  ['grossMargin', 'profit', 'totalprofitamount'].includes(field)

// ---- what answers bring to the pages ----

/** Costs whose names don't say so, by operation. */
const otherCosts: Partial<Record<CallName, string>> = { dailyReport: 'partsItem', totalCollect: 'amount' }
/** Transfers to another shop. Their prices are costs; the selling prices stand beside them. */
const sent = 'P0405'
const costOfSent = /^(now)?price$|^(outprice|receivable|total(sum|price|sumprice))?amount$/
const retailOfSent = /falseprice(amount)?$/
/** Prices of a printed bill. They are called the same on every kind of bill. */
const isOnPaper = /^(falseprice|outfalsepriceamount|(totalsum|receivable)falseamount)$/
/** Operations about bought goods. There the paid amounts are costs, too. */
const isBought = /^(inm|purchaseApp)\b/
const paid = /^(payable|outprice)?amount$/
const received = 'P0205'
/** Operations about the stock. There `price` needs its right; in sales and purchases everybody sees it. */
const isStock = /^(itemm|stockm|movewarem|warehouse[dm])/
/** Among them, those that find goods for a sale or an offer: there it is enough that the user may write these. */
const isForSale = /^warehousem/
/** Operations that change prices. They show all selling prices. */
const isPricing = /^priceadjustm/

/** Tells which fields the user may see in an operation's answers. */
export function sightOf(operation: CallName): Sight {
  const seesCost = seesCosts()
  const path = (operations as Partial<Record<string, { path: string }>>)[operation]?.path ?? ''
  const tellsPrice = !isStock.test(path) || (isForSale.test(path) && ($sys('sys:3040') || $sys('sys:3046')))
  return (field, code) => {
    if (isCost(field) || field === otherCosts[operation] || (code === sent && costOfSent.test(field))) return seesCost
    if (isOnPaper.test(field) && /^P0[23]/.test(code)) return seesCost
    if (paid.test(field) && isBought.test(path)) return seesCost
    if (code === sent && (isOnPaper.test(field) || retailOfSent.test(field))) return seesPrice('price')
    const price = field.replace(/^(now|false)/, '')
    return (price === 'price' ? tellsPrice && code !== received : isPricing.test(path)) || seesPrice(price)
  }
}
