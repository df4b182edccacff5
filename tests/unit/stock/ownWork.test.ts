import { flushPromises, mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import type { BillDocument } from '@/bills/documents/document'
import type { LineKind } from '@/bills/line/line'
import { type BillEditorState, useBillEditor } from '@/bills/useBillEditor'
import type { Bill } from '@/records/bills'
import { Page, pageKey, stack } from '@/runtime/pages'
import { cloudCount, cloudCountLine } from '@/stock/cloud/count'
import { replenishLine } from '@/stock/cloud/line'
import { replenishment } from '@/stock/cloud/moves'
import { cloudPrice, cloudPriceLine } from '@/stock/cloud/price'
import { stockMove } from '@/stock/documents/move'
import { relocation } from '@/stock/documents/relocation'
import { moveLine } from '@/stock/line/move'
import { relocateLine } from '@/stock/line/relocate'
import { useStore } from '@/store'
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

const cloud: Bill = { location: '云仓一号', locationcode: 'Y01', customercode: 'K00001', customecomno: '801' }
const customer: Bill = { customercode: 'K00001', customername: '东湖顺达汽修厂', customecomno: '801' }
const toCloud: Bill = { ...customer, tolocation: '云仓一号', tolocationcode: 'Y01' }

const kinds: [string, BillDocument, LineKind, Bill][] = [
  ['a move', stockMove, moveLine, {}],
  ['a relocation', relocation, relocateLine, {}],
  ['goods for the cloud', replenishment, replenishLine, toCloud],
  ['a count in the cloud', cloudCount, cloudCountLine, cloud],
  ['prices in the cloud', cloudPrice, cloudPriceLine, { ...cloud, ...customer }],
]
/** The button rests for a moment after each save. */
const rest = () => new Promise((resolve) => setTimeout(resolve, 520))

/** A new bill with a line that can be checked. */
async function write(definition: BillDocument, kind: LineKind, header: Bill) {
  const backend = connect()
  useStore().setUserInfo({ usercode: 'Y001', cid: 1, comno: '001' })
  const page = new Page(definition.pages.draft, {})
  stack.push(page)
  let editor = {} as BillEditorState
  const host = defineComponent(() => {
    editor = useBillEditor(definition, kind)
    return () => h('div')
  })
  mount(host, { global: { provide: { [pageKey as symbol]: page } } })
  await flushPromises()
  const rows = header.locationcode ? backend.world.cloudStock : backend.world.stock
  const row = rows.find(({ comno, salesqty, bin }) => comno === '001' && salesqty > 5 && bin !== 'B-01')!
  const { tolocation = row.location, tolocationcode = row.locationcode } = header
  Object.assign(editor.bill, header)
  editor.lines.value = [
    {
      ...{ ...row, id: '', unittotalqty: 1, qty: 1, tobin: 'B-01', actualqty: row.stockqty - 1 },
      ...(definition === cloudCount && { qty: -1 }),
      ...{ tolocation, tolocationcode, currentprefprice3: row.prefprice3 },
      ...{ oldprice: row.price, newprice: 5, oldprefprice3: row.prefprice3 },
    },
  ]
  asked.length = 0
  return { backend, editor }
}

it.each(kinds)('what a backend adds to a saved bill is no work of a colleague: %s', async (_name, ...given) => {
  const { editor } = await write(...given)
  await editor.save(false)
  await rest()
  await editor.save(true)
  expect([asked, Number(editor.bill.approval) > 0]).toEqual([[], true])
})

it.each(kinds)('a save without an answer makes one bill: %s', async (_name, definition, ...given) => {
  const { backend, editor } = await write(definition, ...given)
  const count = () => backend.ask(definition.operations.list as 'movewaremPage', definition.asks?.() ?? {}).total
  const before = count()
  Object.assign(backend.line, { at: definition.operations.save, fault: 'lost' })
  await editor.save(false)
  await rest()
  await editor.save(true)
  expect([count(), Number(editor.bill.approval) > 0]).toEqual([before + 1, true])
})
