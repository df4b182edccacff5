import { flushPromises, mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import { $u } from '@/api'
import { type BillDocument, checkOf } from '@/bills/documents/document'
import { billSettings, type LineKind } from '@/bills/line/line'
import type { usePlaces } from '@/bills/line/usePlaces'
import { type BillEditorState, useBillEditor } from '@/bills/useBillEditor'
import type { PickKind } from '@/bills/useGoodsPicker'
import type { Bill } from '@/records/bills'
import type { Line, LineField } from '@/records/goods'
import { Page, pageKey, stack } from '@/runtime/pages'
import { cloudCount, cloudCountLine, cloudCountPick } from '@/stock/cloud/count'
import { joinPicked, replenishLine, replenishPick, returnLine, returnPick } from '@/stock/cloud/line'
import { cloudReturn, replenishment } from '@/stock/cloud/moves'
import { cloudPrice, cloudPriceLine, cloudPricePick } from '@/stock/cloud/price'
import { costRevaluation } from '@/stock/documents/costRevaluation'
import { stockMove } from '@/stock/documents/move'
import { priceAdjustment } from '@/stock/documents/priceAdjustment'
import { relocation } from '@/stock/documents/relocation'
import { stockTake } from '@/stock/documents/stockTake'
import { costLine, costPick } from '@/stock/line/cost'
import { countLine, countPick } from '@/stock/line/count'
import { moveLine, movePick } from '@/stock/line/move'
import { priceLine, pricePick } from '@/stock/line/price'
import { relocateLine, relocatePick } from '@/stock/line/relocate'
import { connect } from '../connect.ts'

const asked = vi.hoisted(() => [] as string[])
const hear = vi.hoisted(() => async ({ message }: { message: string }) => {
  asked.push(message)
  return true
})
vi.mock(import('@/runtime/feedback'), async (original) => ({
  ...(await original()),
  confirm: hear as never,
  dialog: hear as never,
}))

const cloud: Bill = { location: '云仓一号', locationcode: 'Y01' }
const customer: Bill = { customercode: 'K00001', customername: '东湖顺达汽修厂', customecomno: '801', customercid: 9 }
const toCloud: Bill = { ...customer, tolocation: '云仓一号', tolocationcode: 'Y01' }
const fromCloud: Bill = { ...customer, fromlocation: '云仓一号', fromlocationcode: 'Y01' }
const home = { tolocation: '一号仓', tolocationcode: 'W1' }

interface Kind {
  definition: BillDocument
  line: LineKind
  pick: PickKind
  header?: Bill
  /** What is typed into the line before the first save, and before the second. */
  typed: [Partial<Line>, Partial<Line>]
}
const moved: Kind['typed'] = [{ unittotalqty: 3 }, { unittotalqty: 2 }]
const kinds: Record<string, () => Kind> = {
  'a move': () => ({ definition: stockMove, line: moveLine, pick: movePick({}), typed: moved }),
  'a relocation': () => ({ definition: relocation, line: relocateLine, pick: relocatePick(), typed: moved }),
  'a count': () => ({ definition: stockTake, line: countLine, pick: countPick({}, 1), typed: moved }),
  'new prices': () => ({
    ...{ definition: priceAdjustment, line: priceLine, pick: pricePick },
    typed: [{ newprice: '7.5' }, { newprice: '8' }],
  }),
  'new costs': () => ({
    ...{ definition: costRevaluation, line: costLine(), pick: costPick() },
    typed: [{ actcostprice: '7.5', actnotaxcostprice: '7' }, { actcostprice: '8' }],
  }),
  'goods for the cloud': () => ({
    ...{ definition: replenishment, line: replenishLine, pick: replenishPick(toCloud), header: toCloud },
    typed: [{ unittotalqty: 3, currentprefprice3: '100' }, { unittotalqty: 2 }],
  }),
  'goods from the cloud': () => ({
    ...{ definition: cloudReturn, line: returnLine, pick: returnPick(home), header: fromCloud },
    typed: moved,
  }),
  'a count in the cloud': () => ({
    ...{ definition: cloudCount, line: cloudCountLine, pick: cloudCountPick, header: { ...cloud, ...customer } },
    typed: moved,
  }),
  'new prices in the cloud': () => ({
    ...{ definition: cloudPrice, line: cloudPriceLine, pick: cloudPricePick, header: { ...cloud, ...customer } },
    typed: [{ newprice: '7.5', prefprice3: '7' }, { prefprice3: '8' }],
  }),
}

// ---- a backend that keeps no more than it needs ----

const goods = 'id indexid itemcode itemname attribute1 attribute2 attribute3 groupno unit location bin stockqty'
const prices = ['price', 'tradeprice', 'refprice3', 'transferprice'].flatMap((one) => [one, `old${one}`, `new${one}`])
const places = 'locationcode locationcounty tolocation tolocationcode tolocationcounty tobin'
/** The fields that the lines of each document have in its table. */
const tables = {
  priceadjustdList: `${goods} prefprice3 oldprefprice3 ${prices.join(' ')}`,
  costlossdList: `${goods} oldcostprice oldnotaxcostprice actcostprice actnotaxcostprice profitlossreason`,
  stockcheckdList: `${goods} actualqty qty costprice profitlossreason`,
  movewareds: `${goods} ${places} mateqty unittotalqty qty price costprice prefprice3 currentprefprice3`,
}
/** The warehouse and the customer are named, and nothing else is told of them. */
const codes = ['locationcode', 'customercode', 'customecomno', 'customercid']
function withoutRest(bill: Bill) {
  for (const [lines, table] of Object.entries(tables) as [keyof typeof tables, string][])
    for (const line of bill[lines] ?? [])
      for (const field of Object.keys(line)) if (!table.split(' ').includes(field)) delete line[field as LineField]
  for (const field of codes) delete bill[field as keyof Bill]
}
/** It doesn't know the mark either by which a repeated request is recognised. */
function connectSparse() {
  const backend = connect()
  const run = vi.mocked($u.run).getMockImplementation()!
  vi.mocked($u.run).mockImplementation(async (name, params, options) => {
    const reply = await run(name, params, { ...options, mark: undefined })
    if (/^(movewarem|stockcheckm|priceadjustm|costlossm)/.test(name) && reply?.data) withoutRest(reply.data as Bill)
    return reply
  })
  return backend
}

// ---- the editor ----

async function open(definition: BillDocument, line: LineKind, query = {}) {
  const page = new Page(definition.pages.draft, query)
  stack.push(page)
  let editor = {} as BillEditorState
  const host = defineComponent(() => {
    editor = useBillEditor(definition, line)
    return () => h('div')
  })
  mount(host, { global: { provide: { [pageKey as symbol]: page } } })
  await flushPromises()
  return editor
}
/** A line after something was typed into its form. */
function typedInto(line: Line, fields: Partial<Line>, kind: LineKind) {
  const typed = { ...line, ...fields }
  for (const field of Object.keys(fields)) kind.changed(typed, field as LineField, billSettings())
  return typed
}
/** A new bill with picked goods. */
async function write({ definition, line, pick, header = {}, typed }: Kind, backend: ReturnType<typeof connect>) {
  backend.signIn('admin')
  const rows = header.customercode && definition !== replenishment ? backend.world.cloudStock : backend.world.stock
  const row = rows.find(({ comno, salesqty, bin }) => comno === '001' && salesqty > 5 && bin !== 'B-01')!
  const picked = (await pick.start({ ...row } as Line, { shop: () => '001' } as ReturnType<typeof usePlaces>))!
  const editor = await open(definition, line)
  Object.assign(editor.bill, header)
  const isMoved = definition.lines === 'movewareds'
  const first = { ...typedInto(picked, typed[0], line), id: '', ...(isMoved && { tobin: 'B-01' }) }
  editor.lines.value = isMoved ? joinPicked([], [first]) : [first]
  asked.length = 0
  return editor
}

it.each(Object.keys(kinds))('what a backend adds to a saved bill is no work of a colleague: %s', async (name) => {
  const kind = kinds[name]!()
  const editor = await write(kind, connect())
  await editor.save(false)
  await editor.save(true)
  const check = checkOf(kind.definition)
  expect([asked, Number(editor.bill.approval) > 0]).toEqual([[], Boolean(check && !check.on)])
})

it.each(Object.keys(kinds))('saves without an answer make one bill, and no questions: %s', async (name) => {
  const kind = kinds[name]!()
  const { definition, line, typed } = kind
  const { number, lines, operations } = definition
  const backend = connectSparse()
  const editor = await write(kind, backend)
  const count = () => backend.ask(operations.list as 'movewaremPage', definition.asks?.() ?? {}).total
  const before = count()
  Object.assign(backend.line, { at: operations.save, fault: 'lost' })
  await editor.save(false)
  await editor.save(false)
  const change = (fields: Partial<Line>, on = editor) => {
    on.lines.value = on.lines.value.map((one) => typedInto(one, fields, line))
  }
  change(typed[1])
  Object.assign(backend.line, { at: operations.update })
  await editor.save(false)
  Object.assign(backend.line, { fault: undefined })
  await editor.save(false)
  expect([count(), asked, editor.isChanged()]).toEqual([before + 1, [], false])

  // Opened again, its warehouse and its customer have only their names.
  const { [number]: code, comno } = editor.bill
  const again = await open(definition, line, { e: { [number]: code, comno } })
  change(typed[0], again)
  await again.save(false)
  expect(asked).toEqual([])
  expect(backend.ask(operations.load as 'movewaremDetail', { [number]: code })[lines]).toMatchObject([typed[0]])
})
