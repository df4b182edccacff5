import { expect, test } from 'vitest'
import { accountWith } from '../../../standin/journals/accounts.ts'
import type { Params } from '../../../standin/rows.ts'
import { openBackend } from '../standin-data/backend.ts'

const customercode = 'K02999'

function openAccount() {
  const { ask } = openBackend()
  const open = (): Params[] => ask('receivableManagementDetails', { customercode, size: 100 }).records
  const sum = () => ask('receivablemPage', { customercode }).records[0]
  const received = () => ask('financeReceiptTotel', {}).totalamout
  const settle = (amounts: number[], { acctype = '现金', ...more }: Params = {}) => {
    const total = amounts.reduce((sum, amount) => sum + amount, 0)
    const receivearrearslist = open().map((bill, place) => ({ ...bill, receiveamount: amounts[place] ?? 0 }))
    return ask('saveArrears', { customercode, acctype, amount: total, discountamount: 0, receivearrearslist, ...more })
  }
  return { ask, open, sum, received, settle }
}

test('accounts, bills and receipts agree after each settlement, and after one that is refused', () => {
  const { ask, open, sum, received, settle } = openAccount()
  for (const arrearamount of [100, 50, -30]) ask('addReceivabled', { customercode, arrearamount })
  const before = received()
  expect(() => settle([101])).toThrow('欠款已变更')
  expect(() => settle([100], { amount: 90 })).toThrow('不一致')
  expect([sum().balanceamount, received()]).toEqual([120, before])

  settle([100, 20.5, -30])
  expect(sum()).toMatchObject({ occuramount: 120, balanceamount: 29.5, totalbalanceamount: 29.5 })
  expect(open().map(({ balanceamount }) => balanceamount)).toEqual([29.5])
  expect(ask('customerm', { customercode }).totalbalanceamount).toBe(29.5)
  expect(received()).toBeCloseTo(before + 90.5)
})

test('a debt is booked in the shop that was sent, and paid there', () => {
  const { ask, open, settle } = openAccount()
  ask('addReceivabled', { customercode, arrearamount: 100, comno: '002' })
  expect(open()).toMatchObject([{ comno: '002' }])
  expect(() => settle([100])).toThrow('不属于这个门店')
  settle([100], { comno: '002' })
  expect(open()).toEqual([])
})

test('money paid in advance pays bills later, as far as it goes', () => {
  const { ask, sum, received, settle } = openAccount()
  const before = received()
  for (const arrearamount of [50, 50]) ask('addReceivabled', { customercode, arrearamount })
  ask('prereceiveAdd', { customercode, acctype: '微信', prereceiveamount: 60 })
  expect(() => settle([50, 30], { acctype: '预存款' })).toThrow('预存款余额不足')
  settle([50], { acctype: '预存款' })
  expect(sum()).toMatchObject({ balanceamount: 50, prereceiveamount: 10 })
  expect(ask('prereceiveGetamoun', { customercode }).prereceiveamount).toBe(10)
  expect(received()).toBeCloseTo(before + 60)
})

test('income on account can be taken back until somebody has paid for it', () => {
  const { ask, open, settle } = openAccount()
  const detailsList = [{ charge: '场地出租', payoutamount: '80' }]
  const terms = { customercode, customername: '租客', acctype: '挂账', isarrear: 1 }
  const { payoutcode } = ask('otherIncomeSave', { ...terms, detailsList })
  ask('otherIncomeVerify', { payoutcode })
  expect(open()).toMatchObject([{ billcode: payoutcode, balanceamount: 80 }])
  ask('otherIncomeAntiVerify', { payoutcode })
  expect(open()).toEqual([])
  ask('otherIncomeVerify', { payoutcode })
  settle([30])
  expect(() => ask('otherIncomeAntiVerify', { payoutcode })).toThrow('已有结算')
  expect(ask('otherIncome', { payoutcode }).approval).toBe(1)
})

/** A sale of two, as it is checked. */
function sell({ ask, world }: ReturnType<typeof openBackend>, customer = world.customers[0]!, terms: object = {}) {
  const row = world.stock.find(({ comno, salesqty }) => comno === '001' && salesqty > 9)!
  const { id, ...goods } = row
  const line = { ...goods, qty: 2, unittotalqty: 2, amount: 2 * row.price }
  const { customercode, customername } = customer
  const sale = ask('outmSave', { functioncode: 'P0401', customercode, customername, ...terms, outdList: [line] })
  return { row, sale: ask('outmCheckBill', sale) }
}

const figuresOf = ({ ask }: ReturnType<typeof openBackend>) => {
  const { incomeAmount, partsCostAmount } = ask('dailyReport', { type: 1 })
  return [incomeAmount, partsCostAmount]
}
test('what is let off a sale is no turnover', () => {
  const backend = openBackend()
  const [before] = figuresOf(backend)
  const { row, sale } = sell(backend)
  backend.ask('outmSettleBill', { ...sale, acctype: '现金', discountamount: 1.5 })
  expect(figuresOf(backend)[0]).toBeCloseTo(before + 2 * row.price - 1.5)
})
test('nothing is earned on a sale that is wholly undone, whatever the goods cost by then', () => {
  const backend = openBackend()
  const { ask } = backend
  const figures = () => figuresOf(backend)
  const before = figures()
  const { row, sale } = sell(backend)
  ask('stcokmUpdate', { id: row.id, costprice: row.costprice * 1.5 })
  const { poutcode, customercode, customername, outdList } = sale
  const [{ id, ...line }] = outdList
  const source = { sourceoutcode: poutcode, sourceoutindexid: 1 }
  const back = { ...line, ...source, qty: -2, unittotalqty: -2, amount: -line.amount }
  const bill = ask('outmSave', { functioncode: 'P0501', customercode, customername, outdList: [back] })
  ask('outmCheckReturnBill', bill)
  expect(figures()).toEqual(before)
})

test.each([
  ['all of it', (_due: number) => ({ acctype: '预存款', isarrear: 0 })],
  ['a part of it', (due: number) => ({ acctype: '月结', isarrear: 1, prereceiveamount: due })],
])('goods for which %s was paid in advance leave only when it was', (_how, terms) => {
  const backend = openBackend()
  const { ask, world } = backend
  const { customercode } = world.customers[0]!
  const row = world.stock.find(({ comno, salesqty }) => comno === '001' && salesqty > 9)!
  const left = row.stockqty
  const due = 2 * row.price
  ask('prereceiveAdd', { customercode, acctype: '微信', prereceiveamount: due })
  const { sale } = sell(backend, undefined, terms(due))
  // What left before has taken the money, though it isn't settled yet.
  expect(() => sell(backend, undefined, terms(due))).toThrow('预存款余额不足')
  expect(row.stockqty).toBe(left - 2)
  expect(ask('outmSettleBill', sale).approval).toBe(2)
  expect(accountWith(world, 'customercode', customercode).advance).toBe(0)
})

test('nobody takes along more on account than the firm trusts them with', () => {
  const backend = openBackend()
  const customer = backend.world.customers.find(({ arrearlimitamount }) => arrearlimitamount > 0)!
  const onAccount = { acctype: '月结', isarrear: 1 }
  customer.arrearlimitamount = 1_000_000
  const { row, sale } = sell(backend, customer, onAccount)
  const paid = sell(backend, customer).sale
  const { balance } = accountWith(backend.world, 'customercode', customer.customercode)
  customer.arrearlimitamount = balance + sale.receivableamount + 0.01
  const left = row.stockqty
  // What left before counts, though it isn't settled yet.
  expect(() => sell(backend, customer, onAccount)).toThrow('挂帐限额')
  expect(row.stockqty).toBe(left)
  expect(backend.ask('outmSettleBill', sale).approval).toBe(2)
  expect(() => backend.ask('outmSettleBill', { ...paid, ...onAccount })).toThrow('挂帐限额')
})
