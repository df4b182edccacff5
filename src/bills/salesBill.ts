import { $u } from '@/api'
import { storage } from '@/runtime/storage'
import { type Line, numbered } from './line'
import { salesTotals } from './sales'
import type { Bill, BillRules, Payment } from './useBillEditor'

/** What is particular about sales bills, for the editor and the detail page. */

const mallOrders = ['小程序商城订单', '商城采购单', '汽修商城采购单']
export const mallLock = ({ outtype }: Bill) => (mallOrders.includes(outtype) ? '商城订单不允许操作！' : '')

const isOnAccount = (method: unknown) => method === '挂账' || method === '挂帐'

export const dictionary = async (id: 1 | 7 | 11): Promise<any[]> =>
  (await $u.run('PublicDataChildList', { id, current: 1, size: 100 }))?.data?.records ?? []

/** A settled bill is owed when its payment method says so. */
export async function toSettle(bill: Bill): Promise<Bill> {
  if (isOnAccount(bill.acctype)) return { ...bill, isarrear: 1 }
  const method = (await dictionary(1)).find(({ name }) => name === bill.acctype)
  return method ? { ...bill, isarrear: method.isarrear } : bill
}

/** The shop decides which invoice its bills are checked with. */
async function invoiceOfShop() {
  const setting = storage.get('systemList')?.userOutmInvoice
  if (setting) {
    try {
      const { invoicetype, taxrate } = JSON.parse(setting)
      return { invoicetype, taxrate }
    } catch {
      console.error('userOutmInvoice', setting)
    }
  }
  const [first] = await dictionary(11)
  return first && { invoicetype: first.name, taxrate: first.taxrate }
}

async function toCheck(bill: Bill, payment: Payment): Promise<Bill> {
  const user = storage.get('UserInfo')
  return {
    ...bill,
    ...(bill.invoicetype && (await invoiceOfShop())),
    ...(!bill.salesmanname && { salesmanname: user?.username, salesmancode: user?.usercode }),
    acctype: payment.name,
    isarrear: payment.isarrear,
  }
}

const blank = (): Bill => ({
  functioncode: 'P0401',
  poutcode: '',
  customercode: '',
  customername: '',
  acctype: '',
  partssalesprice: '',
  memberId: '',
  salesmanname: '',
  salesmancode: '',
  operatorname: '',
  operatorcode: '',
  remarks: '',
  imagesList: [],
  carryname: '',
  carrycode: '',
  transport: '',
  receiver: '',
  deliverylinkman: '',
  deliveryhandphone: '',
  deliveryaddress: '',
})

/** Goods without a category still need one on the bill. */
const linesToSave = (bill: Bill, lines: Line[]) =>
  numbered(lines).map((line) => ({
    ...line,
    attribute5: line.attribute5 || '其它',
    attributecode: line.attributecode || '0001',
    salesleader: bill.salesmanname,
  }))

export const deliverTo = (bill: Bill, address: Line) =>
  Object.assign(bill, {
    deliverylinkman: address.linkman,
    deliveryhandphone: address.handphone,
    deliveryprovince: address.province,
    deliverycity: address.city,
    deliveryarea: address.area,
    deliveryaddress: address.address,
  })

const given = (value: unknown, otherwise: string) => (value && value !== 'null' ? value : otherwise)

/** The customer's terms come along, and its own address until a delivery address is known. */
function takeParty(bill: Bill, customer: Line) {
  Object.assign(bill, {
    customercode: customer.customercode,
    customername: customer.customername,
    acctype: given(customer.acctype, '现金'),
    taxrate: given(customer.taxrate, '1.00'),
    invoicetype: given(customer.invoicetype, '收据'),
    partssalesprice: customer.partssalesprice,
    memberId: customer.memberId ?? customer.memberid,
  })
  deliverTo(bill, { ...customer, handphone: customer.phone })
}

export const salesRules: BillRules = {
  kind: 'outm',
  number: 'poutcode',
  lines: 'outdList',
  operations: {
    load: 'outmGetVoByFP',
    save: 'outmSave',
    update: 'outmUpdate',
    check: 'outmCheckBill',
    settle: 'outmSettleBill',
    list: 'outmPage',
  },
  detailPage: 'pages/outbound/checkStorage/checkStorage',
  blank,
  locked: mallLock,
  missing: (bill, lines, payment) =>
    (!bill.customername && '请选择客户') ||
    (!lines.length && '请选择出库商品') ||
    (!bill.salesmanname && '请选择销售员') ||
    (!payment.name && '请选择支付方式') ||
    '',
  totals: salesTotals,
  toSave: (bill, lines, payment) => ({
    ...bill,
    ...salesTotals(lines),
    acctype: payment.name,
    isarrear: payment.isarrear,
    outdList: linesToSave(bill, lines),
  }),
  toCheck,
  toSettle,
  takeParty,
}
