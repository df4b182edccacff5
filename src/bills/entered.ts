import { num, sum } from '@/common/figures'
import { money, yuan } from '@/common/money'
import { isGiven } from '@/common/text'
import type { Entered, Part } from '@/lists/versions'
import type { Bill, BillField } from '@/records/bills'
import type { Line, LineField } from '@/records/goods'
import { costFields } from './costs'
import { quotationDelivery, regionPart, salesDelivery } from './delivery'
import type { BillDocument } from './documents/document'
import { isTyped, type LineKind, pieces } from './line/line'
import { purchaseTotal } from './line/purchase'

/**
 * Which fields of a bill users enter: two versions of one bill are compared and merged by them. The rows of an editor
 * name most of them. Here are those that one choice sets together, and those that steps book.
 */

const amount = (field: BillField) => (bill: Bill) => (num(bill[field]) ? money(bill[field]) : '')

/** By the name field of `party`: the fields that are set when it is chosen. */
const partyParts: Partial<Record<keyof Bill, Part<Bill>>> = {
  customername: {
    label: '客户',
    fields: ['customername', 'customercode', 'partssalesprice', 'memberId', 'customecomno', 'customercid'],
    booked: true,
  },
  location: {
    label: '仓库',
    fields: ['location', 'locationcode', 'customername', 'customercode', 'customecomno', 'customercid'],
    booked: true,
  },
}
const booked: readonly Part<Bill>[] = [
  { label: '供应商', fields: ['suppliername', 'suppliercode'], booked: true },
  { label: '支付方式', fields: ['acctype', 'isarrear'], booked: true },
  { label: '发票', fields: ['invoicetype', 'taxrate'], booked: true },
  { label: '优惠', fields: ['discountamount'], shows: amount('discountamount'), booked: true },
  { label: '运费', fields: ['transferamount'], shows: amount('transferamount'), booked: true },
  { label: '预收款', fields: ['prereceiveamount'], shows: amount('prereceiveamount'), booked: true },
]
const chosenTogether: readonly Part<Bill>[] = [
  { label: '源仓库', fields: ['fromlocation', 'fromlocationcode'] },
  { label: '目标仓库', fields: ['tolocation', 'tolocationcode'] },
  { label: '销售员', fields: ['salesmanname', 'salesmancode'] },
  { label: '采购员', fields: ['buyername', 'buyercode'] },
  { label: '物流公司', fields: ['carryname', 'carrycode'] },
  regionPart(salesDelivery),
  regionPart(quotationDelivery),
]

const entered: readonly LineField[] = [
  'itemcode',
  'unit',
  'qty',
  'nowprice',
  'price',
  'falseprice',
  'amount',
  'nowincostamount2',
  'location',
  'bin',
  'tolocation',
  'tobin',
  'actualqty',
  'newprice',
  'newtradeprice',
  'newrefprice3',
  'newtransferprice',
  'prefprice3',
  'actcostprice',
  'actnotaxcostprice',
  'profitlossreason',
]

/**
 * What a stored line may lack, which counts as unchanged. Not everybody is told costs. The other prices are entered on
 * some documents: elsewhere a line has them from its goods, and not every backend stores them.
 */
const untold: readonly LineField[] = [
  ...costFields,
  'actcostprice',
  'actnotaxcostprice',
  'price',
  'nowprice',
  'falseprice',
  'amount',
  'prefprice3',
]

const amountOf = ({ qty, amount, price }: Line) => num(amount ?? num(qty) * num(price))

/** Typed fields that aren't compared: their value is in another field, too, and some backends keep only that one. */
const storedElsewhere: readonly LineField[] = ['unittotalqty', 'currentprefprice3']
const typedFields = ({ rows }: LineKind) =>
  rows
    .filter(isTyped)
    .map(({ field }) => field)
    .filter((field) => !entered.includes(field) && !storedElsewhere.includes(field))

/** Gives the entered fields of a document. `kind` has those of its lines, if they can be changed on the page. */
export function enteredOn({ lines, party }: BillDocument, kind?: LineKind): Entered<Bill, Line> {
  const isBought = lines === 'indList'
  const isSold = lines === 'outdList' || lines === 'detailList'
  /** Describes a line in a question: its quantity and price, the counted quantity, or the new price. */
  function tells({ actualqty, newprice, actcostprice, qty, incost, price }: Line) {
    if (actualqty !== undefined) return `实盘${num(actualqty)}`
    const changed = newprice ?? actcostprice
    if (changed !== undefined) return yuan(changed)
    // Lines have both prices, whether goods are bought or sold.
    const figure = isBought ? incost : price
    return isGiven(figure) ? `×${num(qty)} ${yuan(figure)}` : `×${num(qty)}`
  }
  const whom = party && partyParts[party.name]
  return {
    parts: [...(whom ? [whom] : []), ...booked, ...chosenTogether],
    rows: {
      field: lines,
      // Other lines have the discount of their goods: nobody enters it, and not every backend stores it.
      entered: isSold ? [...entered, 'discountrate'] : entered,
      typed: kind && typedFields(kind),
      untold,
      about: ({ itemcode, sourceoutcode, sourcepincode }) => `${itemcode} ${sourceoutcode ?? sourcepincode ?? ''}`,
      name: ({ itemname, itemcode }) => itemname ?? itemcode,
      tells,
      sum(rows) {
        if (lines === 'stockcheckdList') return `${sum(rows, ({ actualqty }) => num(actualqty))}件`
        // Without prices that the user may see, the quantity has to do.
        const seesPrices = rows.every(({ incost, price }) => isGiven(isBought ? incost : price))
        return seesPrices ? yuan(isBought ? purchaseTotal(rows) : sum(rows, amountOf)) : `${pieces(rows)}件`
      },
    },
  }
}
