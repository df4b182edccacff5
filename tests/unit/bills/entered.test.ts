import { flushPromises, mount, type VueWrapper } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import type { Component } from 'vue'
import { $u } from '@/api'
import BillEditor from '@/bills/BillEditor.vue'
import type { BillDocument } from '@/bills/documents/document'
import { purchase } from '@/bills/documents/purchase'
import { sales } from '@/bills/documents/sales'
import { enteredOn } from '@/bills/entered'
import { billSettings, isTyped } from '@/bills/line/line'
import type { BillEditorState } from '@/bills/useBillEditor'
import FormRows from '@/components/FormRows.vue'
import type { FormRow } from '@/components/form/rows'
import { installComponents } from '@/components/install'
import { recordChanged } from '@/lists/records'
import { holdsWork } from '@/lists/versions'
import type { Bill } from '@/records/bills'
import type { Line } from '@/records/goods'
import { Page, pageKey, stack } from '@/runtime/pages'
import { costRevaluation } from '@/stock/documents/costRevaluation'
import { stockMove } from '@/stock/documents/move'
import { stockTake } from '@/stock/documents/stockTake'

vi.mock(import('@/runtime/feedback'), async (original) => ({
  ...(await original()),
  // 用同事的
  dialog: async () => 'cancel' as const,
}))
vi.mock(import('@/common/sys'), async (original) => ({ ...(await original()), $sys: () => true }))

const sources = import.meta.glob<string>('/src/pages/**/*.vue', { query: '?raw', import: 'default', eager: true })
const pages = import.meta.glob<Component>('/src/pages/**/*.vue', { import: 'default' })
const editors = Object.keys(sources).filter((path) => sources[path]!.includes('useBillEditor('))

it('finds the pages', () => expect(editors.length).toBeGreaterThan(13))

it.each(editors)('%s keeps a colleague’s work in every row that can be typed in', async (path) => {
  const number = 'T1'
  const moved = { poutcode: number, pincode: number, pquotationcode: number, pmovestockcode: number }
  const counted = { pstockcheckcode: number, ppriceadjustcode: number, pcostlosscode: number }
  const begun: Bill = { ...moved, ...counted, approval: 0, customercode: 'K1', customername: '顺达' }
  let stored = begun
  vi.spyOn($u, 'run').mockImplementation(async (name) => {
    const data: any = name === 'partsinadjustpriceranged' ? [] : structuredClone(stored)
    return { code: 0, msg: '', data }
  })

  const page = new Page('pages/outbound/index/index', { e: begun })
  stack.push(page)
  const opened = mount((await pages[path]!()) as Component, {
    global: { provide: { [pageKey as symbol]: page }, plugins: [installComponents] },
  })
  await flushPromises()
  const forms = opened.findAllComponents(FormRows as Component) as VueWrapper<any>[]
  const rows = forms.flatMap((form) => (form.props('rows') as FormRow<Bill>[]).filter(({ fixed }) => !fixed))
  const all = (value: string): Bill =>
    Object.fromEntries(rows.map(({ field, kind }) => [field, Object(kind).pictures ? [value] : value]))

  for (const form of forms) form.vm.$emit('change', all('2'))
  stored = { ...begun, ...all('3') }
  const { definition, kind, lines, setLine }: BillEditorState = (
    opened.getComponent(BillEditor) as VueWrapper<any>
  ).props('editor')
  async function readAgain() {
    recordChanged(definition.kind, begun)
    for (const show of page.hooks.show) show()
    await flushPromises()
  }
  await readAgain()
  expect({ ...forms[0]?.props('record') }).toMatchObject(all('3'))

  const line = { id: 1, itemcode: 'A1', unittotalqty: 1, qty: 1, mateqty: 1, incost: 1, price: 1 }
  stored = { ...stored, approval: definition.open?.[0] ?? 0, [definition.lines]: [line] }
  await readAgain()
  const untouched = lines.value[0]!
  for (const { field, label } of kind.rows.filter(isTyped)) {
    const typed = { ...untouched, [field]: '7' }
    kind.changed(typed, field, billSettings())
    setLine(0, typed)
    stored = { ...stored, [definition.lines]: [line, { ...line, id: 2, itemcode: label }] }
    await readAgain()
    expect(Number(lines.value[0]![field]), label).toBe(7)
  }
})

it.each<[string, BillDocument, Partial<Line>]>([
  ['sale', sales, { price: 10, nowprice: 10, falseprice: 10, discountrate: 5, amount: 20 }],
  ['purchase', purchase, {}],
  ['move', stockMove, { tolocation: '副仓', tobin: 'B-07' }],
  ['count', stockTake, { actualqty: 2 }],
  ['re-valuation', costRevaluation, { profitlossreason: '进价涨了' }],
])('a %s that had no answer is found where the backend stores only what belongs to it', (_what, definition, own) => {
  const ofGoods = { price: 10, nowprice: 10, falseprice: 10, discountrate: 5, amount: 20, prefprice3: 9 }
  const stored: Line = { itemcode: 'A1', qty: 2, location: '主仓', bin: 'A-01', ...own }
  const bill = (line: Line): Bill => ({ [definition.lines]: [line] })
  const isFound = (sent: Line) => holdsWork(bill(stored), bill({ ...ofGoods, ...sent }), enteredOn(definition))
  expect([isFound(stored), isFound({ ...stored, bin: 'A-02' })]).toEqual([true, false])
})
