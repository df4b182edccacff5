import { flushPromises, mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { defineComponent, h, shallowRef } from 'vue'
import { $u } from '@/api'
import { asTold } from '@/api/sight'
import { type BillDocument, checkOf } from '@/bills/documents/document'
import { purchase } from '@/bills/documents/purchase'
import { purchaseReturn } from '@/bills/documents/purchaseReturn'
import { sales } from '@/bills/documents/sales'
import { transferIn } from '@/bills/documents/transferIn'
import { transferOut } from '@/bills/documents/transferOut'
import LineFields from '@/bills/line/LineFields.vue'
import { billSettings, type LineKind, lineRefusal, seesRow } from '@/bills/line/line'
import { purchaseLine, purchaseReturnLine } from '@/bills/line/purchase'
import { salesLine, salesPick } from '@/bills/line/sales'
import { receivedLine, sentLine, sentPick } from '@/bills/line/transfer'
import { useLineEdit } from '@/bills/line/useLineEdit'
import type { Places } from '@/bills/line/usePlaces'
import { letOffRow } from '@/bills/purchaseTerms'
import { recallCosts, soldPick } from '@/bills/soldGoods'
import { type BillEditorState, useBillEditor } from '@/bills/useBillEditor'
import { roundToCents } from '@/common/money'
import { installComponents } from '@/components/install'
import type { Bill } from '@/records/bills'
import type { Line } from '@/records/goods'
import { Page, pageKey, setPageLoaders, stack } from '@/runtime/pages'
import { whole, wholly } from '@/runtime/unseen'
import { costRevaluation } from '@/stock/documents/costRevaluation'
import { costLine, costPick } from '@/stock/line/cost'
import { connect } from '../connect.ts'

const said: string[] = []
vi.mock(import('@/runtime/feedback'), async (original) => ({
  ...(await original()),
  dialog: async ({ message }) => void said.push(message),
}))

/** Works with bills of goods, and isn't told what they cost. */
function work(tells = {}) {
  const backend = connect(tells)
  backend.signIn('foreman')
  said.length = 0
  const nothing = async () => ({ default: {} })
  setPageLoaders({
    'pages/storage/checkStorage/checkStorage': nothing,
    'pages/outbound/checkStorage/checkStorage1': nothing,
    'pages/storage/checkStorage/checkStorage1': nothing,
    'pages/capacity/profit/save/save': nothing,
  })
  async function open(definition: BillDocument, kind: LineKind, e?: Bill) {
    const page = new Page(definition.pages.draft, (e ? { e } : {}) as never)
    stack.push(page)
    let editor: BillEditorState | undefined
    const host = defineComponent(() => {
      editor = useBillEditor(definition, kind)
      return () => h('div')
    })
    mount(host, { global: { provide: { [pageKey as symbol]: page } } })
    await flushPromises()
    return editor!
  }
  /** As the stock shows them. */
  const goods = async (isMeant: (row: Line) => boolean = Boolean): Promise<Line> => {
    const reply = await $u.run<{ records: Line[] }>('warehousemPage', { comno: '001', size: 99 })
    return reply!.data.records.find((row) => Number(row.salesqty) > 9 && isMeant(row))!
  }
  return { ...backend, open, goods }
}
const rest = () => new Promise((resolve) => setTimeout(resolve, 520))
/** The line after so many units of another size were typed in its form. */
function recounted(kind: LineKind, line: Line, mateqty: number, unittotalqty: number) {
  const edit = useLineEdit(kind, billSettings(), {} as Places)
  edit.begin(line)
  edit.setField('mateqty', mateqty)
  edit.setField('unittotalqty', unittotalqty)
  return edit.checkedLine()!
}

it('a price that a buyer has typed is saved, though nobody tells it him again', async () => {
  const { world, open, goods } = work()
  const editor = await open(
    purchase,
    purchaseLine(() => []),
  )
  const supplier = world.suppliers.find(({ isblacklist }) => !isblacklist)!
  const { customercode: suppliercode, customername: suppliername } = supplier
  Object.assign(editor.bill, { suppliercode, suppliername, acctype: '现金', invoicetype: '收据' })
  const line = { ...(await goods()), id: '', unittotalqty: 3, mateqty: 1, qty: 3, nowincostamount2: 12.5 }
  editor.kind.changed(line, 'nowincostamount2', billSettings())
  editor.lines.value = [line]
  await editor.save(false)
  await rest()
  editor.bill.remarks = '周五到货'
  await editor.save(true)
  expect(said).toEqual([])
  const stored = world.table('RK').find(({ pincode }) => pincode === editor.bill.pincode)!
  expect(stored).toMatchObject({ approval: 1, remarks: '周五到货', totalcostamount: 37.5 })
})

it('freight falls to the goods alike, whoever saved the bill last', async () => {
  const { ask, world, open, signIn } = work()
  const [line] = world.table('RK').find(({ comno }) => comno === '001')!.indList
  const indList = [{ ...line, id: '', incost: 10, costprice: 10, qty: 3, unittotalqty: 3, mateqty: 1 }]
  const { customercode: suppliercode, customername: suppliername } = world.suppliers[0]!
  const terms = { acctype: '现金', invoicetype: '收据', functioncode: 'P0201' }
  const costs = []
  for (const who of ['admin', 'foreman'] as const) {
    signIn(who)
    const { pincode } = ask('inmSave', { ...terms, suppliercode, suppliername, transferamount: 5, indList })
    const kind = purchaseLine(() => [])
    const editor = await open(purchase, kind, { pincode, functioncode: 'P0201' })
    editor.bill.transferamount = 10
    await editor.save(true)
    costs.push(ask('inmGetVoByFP', { pincode, functioncode: 'P0201' }).indList[0].costprice)
  }
  expect(costs).toEqual([13.333333, 13.333333])
})

it('the form of a line shows no cost where none is told, also after another figure was changed', async () => {
  work()
  const kind = purchaseLine(() => [])
  const edit = useLineEdit(kind, billSettings(), {} as Places)
  const form = mount(LineFields, { props: { edit }, global: { plugins: [installComponents] } })
  const costs = () => [
    form.get<HTMLInputElement>('[aria-label="当前单位进价"]').element.value,
    form
      .findAll('.field')
      .find((field) => /^进价/.test(field.text()))!
      .text(),
  ]
  edit.begin({ itemcode: 'HC00001', qty: 3, unittotalqty: 3, price: 20, nowprice: 20 } as Line)
  await form.vm.$nextTick()
  expect(costs()).toEqual(['', '进价--'])
  edit.step(1)
  edit.begin(edit.checkedLine()!)
  await form.vm.$nextTick()
  expect(costs()).toEqual(['', '进价--'])
})

it.each<{ tellsAll?: true }>([{}, { tellsAll: true }])(
  'goods are sent to another shop at what they cost, also by those who aren’t told, in whatever unit, where the backend is %o',
  async (tells) => {
    const { world, open, goods } = work(tells)
    const row = await goods(({ lotunitcode }) => Boolean(lotunitcode))
    const { costprice } = world.stock.find(({ id }) => id === row.id)!
    const pick = soldPick(sentPick, '', {}, ({ costprice }) => costprice)
    const line = await pick.start(whole(row), { shop: () => undefined } as never)
    const picked = asTold(line!, 'warehousemPage', { functioncode: transferOut.code })

    const editor = await open(transferOut, sentLine)
    Object.assign(editor.bill, { customercode: '002', customername: '城西店' })
    editor.lines.value = [{ ...recounted(pick, picked, 6, 1), id: '' }]
    await editor.save(false)
    const stored = world.table('DC').find(({ poutcode }) => poutcode === editor.bill.poutcode)!
    const comesTo = (qty: number) => ({
      receivableamount: roundToCents(costprice * qty),
      outdList: [{ qty, price: costprice }],
    })
    expect(stored).toMatchObject(comesTo(6))

    const again = await open(transferOut, sentLine, { poutcode: stored.poutcode })
    again.setLine(0, recounted(sentLine, again.lines.value[0]!, 1, 4))
    await again.save(true)
    expect(stored).toMatchObject({ approval: 1, ...comesTo(4) })
  },
)

it.each([
  ['sold', sales, salesPick, salesLine],
  ['sent to another shop', transferOut, sentPick, sentLine],
])('goods are %s by the box at twelve times their cost, also by those who aren’t told', async (_how, ...given) => {
  const [definition, kind, line] = given
  const { open, goods } = work({ tellsAll: true })
  const row = whole(await goods())
  const pick = soldPick(kind, '', {}, definition === transferOut ? ({ costprice }) => costprice : undefined)
  const picked = await pick.start(row, { shop: () => undefined } as never)
  const edit = useLineEdit(pick, billSettings(), {} as Places)
  edit.begin(asTold(picked!, 'warehousemPage', { functioncode: definition.code }))
  edit.setField('mateqty', 12)
  const editor = await open(definition, line)
  const who = { customercode: 'K00001', customername: '东湖顺达汽修厂', salesmanname: '林可', acctype: '现金' }
  Object.assign(editor.bill, who)
  editor.lines.value = [{ ...edit.checkedLine()!, id: '' }]
  vi.mocked($u.run).mockClear()
  await editor.save(false)
  const [, sent] = vi.mocked($u.run).mock.calls.find(([name]) => name === definition.operations.save)!
  const [{ price, nowprice, nowcostprice }] = wholly(sent as Bill).outdList as [Line]
  expect(nowcostprice).toBeCloseTo(12 * Number(row.costprice))
  expect(nowprice).toBeCloseTo(12 * Number(price))
})

it.each([{}, { tellsAll: true }])(
  'who isn’t told what goods cost lets no part of it off, where the backend is %o',
  async (tells) => {
    const { goods, signIn } = work(tells)
    const rows = () => [...sentLine.rows, ...sentPick.rows].filter(seesRow).map(({ field }) => field)
    expect([rows().includes('discountrate'), letOffRow.hidden]).toEqual([false, true])
    signIn('storeman')
    const pick = soldPick(sentPick, '', {}, ({ costprice }) => costprice)
    const made = await pick.start(whole(await goods()), { shop: () => undefined } as never)
    const line = asTold(made!, 'warehousemPage', { functioncode: transferOut.code })
    for (const form of [sentPick, sentLine]) {
      expect(lineRefusal(form, line, billSettings())).toBe('')
      expect(lineRefusal(form, { ...line, discountrate: 90 }, billSettings())).toContain('最大折扣率')
    }
    signIn('admin')
    expect([rows().includes('discountrate'), letOffRow.hidden]).toEqual([true, false])
  },
)

it.each([{}, { tellsAll: true }, { isLost: true }])(
  'who re-values goods without being told their cost books the difference, and reads what he has typed until a colleague changes it, where the backend is %o',
  async ({ isLost, ...tells }: { tellsAll?: boolean; isLost?: boolean }) => {
    const { ask, world, open, goods, signIn, line: wire } = work(tells)
    const row = await goods()
    const { costprice, stockqty } = world.stock.find(({ id }) => id === row.id)!
    const line = { ...(await costPick().start(row, {} as never))!, id: '' }
    const editor = await open(costRevaluation, costLine())
    editor.lines.value = [{ ...line, actcostprice: costprice + 1, actnotaxcostprice: costprice }]
    if (isLost) {
      Object.assign(wire, { fault: 'lost', at: 'costlossmSave' })
      await editor.save(false)
      await rest()
    }
    await editor.save(false)
    const stored = world.table('YK').find(({ pcostlosscode }) => pcostlosscode === editor.bill.pcostlosscode)!
    expect(stored.totalprofitcostamount).toBeCloseTo(stockqty)
    expect(stored.totallosscostamount).toBe(0)
    const shown = () => editor.lines.value.map(({ actcostprice }) => actcostprice)
    expect(shown()).toEqual([costprice + 1])
    await rest()
    await editor.save(true)
    expect(stack.at(-1)!.query).toMatchObject({ i: { costlossdList: [{ actcostprice: costprice + 1 }] } })
    signIn('admin')
    const [own] = stored.costlossdList
    ask('costlossmUpdate', { ...stored, costlossdList: [{ ...own, actcostprice: costprice + 2 }] })
    signIn('foreman')
    await editor.load()
    expect(shown()).toEqual([undefined])
  },
)

it('who isn’t told what goods cost claims what was paid for them, less what was let off, in whatever unit', async () => {
  const { ask, world, open, signIn } = work({ tellsAll: true })
  signIn('admin')
  const { id, ...goods } = world.stock.find(({ comno, lotunitcode }) => comno === '001' && lotunitcode)!
  const { customercode: suppliercode, customername: suppliername } = world.suppliers.find((one) => !one.isblacklist)!
  const terms = { suppliercode, suppliername, acctype: '现金', isarrear: 0, invoicetype: '收据' }
  const box = { ...goods, mateqty: 6, unittotalqty: 1, qty: 6, incost: 10, costprice: 10, nowincostamount2: 60 }
  const { pincode: sourceincode } = ask('inmSave', { ...terms, functioncode: 'P0201', indList: [box] })
  ask('inmCheckBill', { pincode: sourceincode })
  const back = { ...box, unittotalqty: -1, qty: -6, sourceincode, sourceinindexid: 1 }
  const [{ pincode }] = ask('inmSaveReturn', { ...terms, functioncode: 'P0301', discountamount: -5, indList: [back] })
  signIn('foreman')
  const editor = await open(purchaseReturn, purchaseReturnLine, { pincode })
  editor.setLine(0, recounted(purchaseReturnLine, editor.lines.value[0]!, 1, 4))
  await editor.save(false)
  const [, saved] = vi.mocked($u.run).mock.calls.find(([name]) => name === 'inmUpdateReturn')!
  const stored = (await $u.run<Bill>('inmGetVoByFP', { pincode }))!.data
  const checked = await checkOf(purchaseReturn)!.sends!(stored)
  expect([saved, checked].map((sent) => Number((wholly(sent) as Bill).payableamount))).toEqual([-40, -35])
})

it('goods that arrive from another shop can be confirmed without their cost, and aren’t sold at 0 where no price is told', async () => {
  const { world, session, open, signIn } = work()
  const stored = world.table('DR').find(({ approval }) => approval === 0)!
  const before = stored.totalincostamount
  const goods = Object.assign(stored.indList[0], { price: undefined, nowprice: undefined })
  const soldAt = () => world.stock.find((row) => row.comno === stored.comno && row.itemcode === goods.itemcode)!.price
  const price = soldAt()
  session.comno = stored.comno
  signIn('foreman')
  // Some backends know transfers by a code of their own.
  const named = { pincode: stored.pincode, functioncode: 'P0205' }
  const editor = await open(transferIn, receivedLine, named)
  expect($u.run).toHaveBeenLastCalledWith('inmGetVoByFP', named, expect.anything())
  const [line] = editor.lines.value
  expect(lineRefusal(receivedLine, line!, billSettings())).toBe('')
  editor.bill.remarks = '已点数'
  await editor.save(true)
  expect(stored).toMatchObject({ approval: 1, totalincostamount: before })
  expect(soldAt()).toBe(price)
})

it('goods that come back after the app was closed are sold at no less than their limit by who isn’t told their cost', async () => {
  const { world, goods, signIn } = work({ tellsAll: true })
  signIn('salesman')
  const row = await goods()
  const picked = await soldPick(salesPick, '').start(row, { shop: () => undefined } as never)
  const kept: Line = { ...JSON.parse(JSON.stringify(asTold(picked!, 'warehousemPage'))), id: '', price: 0.01 }
  const lines = shallowRef([kept])
  const bill = { customername: '华岭', salesmanname: '林可', acctype: '现金' }
  const missing = () => sales.missing!(bill, lines.value.map(whole))
  expect(missing()).toBe('')
  await recallCosts({ bill, lines })
  expect(missing()).toContain('最低限价')
  const [line] = lines.value
  const { costprice } = world.stock.find(({ id }) => id === row.id)!
  expect([line!.costprice, whole(line!).costprice]).toEqual([undefined, costprice])
})
