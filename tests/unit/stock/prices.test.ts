import { beforeEach, expect, test, vi } from 'vitest'
import { $u } from '@/api'
import { checkOf } from '@/bills/documents/document'
import type { Bill } from '@/records/bills'
import type { Line } from '@/records/goods'
import { checkPrices } from '@/stock/checkPrices'
import { cloudPrice } from '@/stock/cloud/price'
import { costRevaluation } from '@/stock/documents/costRevaluation'
import { priceAdjustment } from '@/stock/documents/priceAdjustment'
import { costs } from '@/stock/line/cost'
import { prices } from '@/stock/line/price'
import { connect } from '../connect.ts'

const asked = vi.hoisted(() => ({ goesOn: true, said: [] as string[] }))
vi.mock(import('@/runtime/feedback'), async (original) => ({
  ...(await original()),
  dialog: async ({ message }) => {
    asked.said.push(message)
    return asked.goesOn ? 'cancel' : 'confirm'
  },
}))

let backend: ReturnType<typeof connect>
const shelf = () => backend.world.stock.find(({ comno }) => comno === '001')!
beforeEach(() => {
  backend = connect()
  asked.said = []
})

/** Writes an adjustment of the retail price, while somebody else changes another one. */
function adjust(change: object) {
  const { price, tradeprice, refprice3, transferprice, ...goods } = shelf()
  const old = { oldprice: price, oldtradeprice: tradeprice, oldrefprice3: refprice3, oldtransferprice: transferprice }
  const fresh = { newprice: 310, newtradeprice: tradeprice, newrefprice3: refprice3, newtransferprice: transferprice }
  const bill = backend.ask('priceadjustmSave', { priceadjustdList: [{ ...goods, ...old, ...fresh }] })
  backend.ask('stcokmUpdate', { ...shelf(), ...change })
  return bill
}
const check = (bill: Bill) => checkPrices(priceAdjustment, prices, bill)

test('a price that nobody meant to change stays what a colleague has made of it', async () => {
  const bill = adjust({ tradeprice: 7.5 })
  const fresh = await check(bill)
  backend.ask('priceAjustmentAudit', { ...bill, ...fresh })
  expect(asked.said).toEqual([])
  expect(shelf()).toMatchObject({ price: 310, tradeprice: 7.5 })
})

test('a price that the stock list doesn’t tell is no change', async () => {
  const bill = adjust({})
  const run = vi.mocked($u.run).getMockImplementation()!
  vi.mocked($u.run).mockImplementation(async (...call) => {
    const reply = await run(...call)
    if (call[0] === 'pageStcokm') for (const row of (reply!.data as any).records) delete row.transferprice
    return reply
  })
  expect([await check(bill), asked.said]).toEqual([{}, []])
})

test('goods in no bin are re-valued by themselves, whatever those in the bins beside them cost', async () => {
  const loose = { ...shelf(), stockid: 'loose', bin: '', stockqty: 2, costprice: 70, notaxcostprice: 60 }
  backend.world.stock.push(loose)
  const costlossdList = [shelf(), loose].map(({ costprice, notaxcostprice, ...goods }) => ({
    ...{ ...goods, oldcostprice: costprice, oldnotaxcostprice: notaxcostprice },
    ...{ actcostprice: 80, actnotaxcostprice: 75 },
  }))
  expect(costRevaluation.missing!({}, costlossdList as Line[])).toBe('')
  const bill = backend.ask('costlossmSave', { costlossdList })
  expect([await checkPrices(costRevaluation, costs, bill), asked.said]).toEqual([{}, []])
})

test('where both have changed a price, it is shown before it is booked', async () => {
  const bill = adjust({ price: 299 })
  asked.goesOn = false
  expect(await check(bill)).toBeUndefined()
  expect(asked.said).toEqual([expect.stringContaining('→ 299')])
})

test('prices in the cloud warehouse are held against those there', async () => {
  const row = backend.world.cloudStock.find(({ comno }) => comno === '001')!
  const [mine, theirs] = [7, 8].map((prefprice3) => {
    const line = { ...row, oldprice: row.price, newprice: row.price, oldprefprice3: row.prefprice3, prefprice3 }
    return backend.ask('priceadjustmSave1', { iscloud: 1, priceadjustdList: [line] })
  })
  backend.ask('priceAjustmentAudit1', theirs)
  asked.goesOn = true
  expect(await checkOf(cloudPrice)?.prepares?.(mine)).toMatchObject({
    priceadjustdList: [{ oldprefprice3: 8, prefprice3: 7 }],
  })
  expect(asked.said).toEqual([expect.stringMatching(/云仓价.* → 8/)])
})

test('who isn’t told what goods cost hears that it has changed before they are re-valued', async () => {
  backend = connect({ tellsAll: true })
  backend.signIn('foreman')
  const { costprice, notaxcostprice, ...goods } = shelf()
  const [old, fresh] = [{ oldcostprice: costprice, oldnotaxcostprice: notaxcostprice }, { actcostprice: 88 }]
  const { pcostlosscode } = backend.ask('costlossmSave', { costlossdList: [{ ...goods, ...old, ...fresh }] })
  backend.ask('stcokmUpdate', { ...shelf(), costprice: 77 })
  const bill = (await $u.run<Bill>('costlossm', { pcostlosscode }))!.data
  asked.goesOn = true
  const told = await checkPrices(costRevaluation, costs, bill)
  expect(asked.said).toEqual([`${pcostlosscode}\n${goods.itemname}成本价已变`])
  expect(JSON.stringify(told)).not.toContain('77')
  expect(backend.ask('costlossm', { pcostlosscode }).costlossdList).toMatchObject([{ oldcostprice: 77 }])
})
