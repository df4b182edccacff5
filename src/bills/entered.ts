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

/**
 * Whatever has a row in an editor, or in the form of its lines, is entered there. Here stands what several rows or none
 * can tell: which fields follow from one choice, and what steps book. By it two versions of one bill are held against
 * each other.
 */

const amount = (field: BillField) => (bill: Bill) => (num(bill[field]) ? money(bill[field]) : '')

/** Whom a bill is for, where somebody chooses that; backends name a customer on others, too. */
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
  {
    label: '源仓库',
    fields: ['fromlocation', 'fromlocationcode', 'frombin'],
    shows: ({ fromlocation, frombin }) => [fromlocation, frombin].filter(Boolean).join(' '),
  },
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
  'discountrate',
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

const costOf = ({ qty, incost }: Line) => num(qty) * num(incost)
const amountOf = ({ qty, amount, price }: Line) => num(amount ?? num(qty) * num(price))

/** What is typed there is stored under another name, too, and not every backend keeps both. */
const storedElsewhere: readonly LineField[] = ['unittotalqty', 'currentprefprice3']
const typedOn = ({ rows }: LineKind) =>
  rows
    .filter(isTyped)
    .map(({ field }) => field)
    .filter((field) => !entered.includes(field) && !storedElsewhere.includes(field))

/** `kind` says what is typed on the lines, where they can still be changed. */
export function enteredOn({ lines, party }: BillDocument, kind?: LineKind): Entered<Bill, Line> {
  const isBought = lines === 'indList'
  /** What a line is mostly about: so many at a price, a count, or a price that changes. */
  function tells({ actualqty, newprice, actcostprice, qty, incost, price }: Line) {
    if (actualqty !== undefined) return `实盘${num(actualqty)}`
    const changed = newprice ?? actcostprice
    if (changed !== undefined) return yuan(changed)
    // Goods that are sold carry their cost along, and those that are bought a sale price.
    const figure = isBought ? incost : price
    return isGiven(figure) ? `×${num(qty)} ${yuan(figure)}` : `×${num(qty)}`
  }
  const whom = party && partyParts[party.name]
  return {
    parts: [...(whom ? [whom] : []), ...booked, ...chosenTogether],
    rows: {
      field: lines,
      entered,
      typed: kind && typedOn(kind),
      untold: [...costFields, 'actcostprice', 'actnotaxcostprice'],
      about: ({ itemcode, sourceoutcode, sourcepincode }) => `${itemcode} ${sourceoutcode ?? sourcepincode ?? ''}`,
      name: ({ itemname, itemcode }) => itemname ?? itemcode,
      tells,
      sum(rows) {
        if (lines === 'stockcheckdList') return `${sum(rows, ({ actualqty }) => num(actualqty))}件`
        // Prices aren't told to everybody.
        const isTold = rows.every(({ incost, price }) => isGiven(isBought ? incost : price))
        return isTold ? yuan(sum(rows, isBought ? costOf : amountOf)) : `${pieces(rows)}件`
      },
    },
  }
}
