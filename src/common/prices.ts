import type { CallName } from '@/api'
import { operations } from '@/api/operations'
import type { Sight } from '@/runtime/unseen'
import { seesCosts } from './role'
import { $sys } from './sys'

/** Who may see the prices of goods. It holds wherever they stand: in the stock, in pickers and on bills. */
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

/** All that the user may see of goods now. */
export const seenPrices = () => ['costprice', ...Object.keys(rights)].filter(seesPrice)

/** What goods cost, and what follows from it. Documents about costs have numbers with that word, and roles their limits. */
export const isCost = (field: string) =>
  /(?<!see|below)cost(price|amount|profit|loss)?(all)?\d?$/i.test(field) ||
  ['grossMargin', 'profit', 'totalprofitamount'].includes(field)

// ---- what answers bring to the pages ----

/** What follows from costs, and is called otherwise there. */
const otherCosts: Partial<Record<CallName, string>> = { dailyReport: 'partsItem', totalCollect: 'amount' }
/** Goods go to another shop at what they cost; what they are sold at stands beside that. */
const sent = 'P0405'
const costOfSent = /^(now)?price$|^(outprice|receivable|total(sum|price|sumprice))?amount$/
const retailOfSent = /falseprice(amount)?$/
/** Papers call every price the same. */
const isOnPaper = /^(falseprice|outfalsepriceamount|(totalsum|receivable)falseamount)$/
/** What is paid for goods that come tells their cost, too. */
const isBought = /^(inm|purchaseApp)\b/
const paid = /^(payable|outprice)?amount$/
const received = 'P0205'
/** Where nothing is sold, bought or priced: there prices are for those who may see them. */
const isStock = /^(itemm|stockm|movewarem|warehouse[dm])/
/** Where those who sell or offer goods find them, at what they go for. */
const isForSale = /^warehousem/
/** What goods go for elsewhere is kept on every road, but where it is changed. */
const isPricing = /^priceadjustm/

/** What the user may see of the answers to a call. */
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
