import { readdirSync, readFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { expect, onTestFinished, test, vi } from 'vitest'
import type { OperationName } from '../../../src/api/operations.ts'
import { purchases } from '../../../standin/documents/purchases.ts'
import { sales } from '../../../standin/documents/sales.ts'
import { rowsOf, type StoredDocument } from '../../../standin/engine.ts'
import { gather, parts } from '../../../standin/registry.ts'
import type { Params } from '../../../standin/rows.ts'
import { openWorld, writeWorld } from '../../../standin/start.ts'

const session = { usercode: 'Y001', comno: '001' }

/** A backend that knows only these documents. */
function openDocuments(...documents: StoredDocument[]) {
  const handlers = gather([{ documents }])
  const world = openWorld()
  return (name: OperationName, sent: Params) => handlers[name]?.(sent, { world, session, origin: '' }) as Params
}
const orders: StoredDocument = {
  name: '订单',
  code: 'P0402',
  number: ['poutcode', 'DD'],
  lines: 'outdList',
  state: ['status', '1'],
  operations: { save: 'outmSave', update: 'outmUpdate', load: 'outmGetVoByFP', list: 'outmPage' },
  steps: {
    outmCheckBill: {
      from: [1],
      to: 2,
      takes: ['remarks'],
      does(_call, bill) {
        if (bill.remarks === 'wrong') throw new Error('refused')
      },
    },
  },
  search: ['remarks'],
}

test('a step is taken from its own states only, and a refused one changes nothing', () => {
  const ask = openDocuments(orders)
  const { poutcode } = ask('outmSave', { remarks: 'first', status: 2, outdList: [{ itemcode: 'HC1' }] })
  expect(() => ask('outmCheckBill', { poutcode, remarks: 'wrong' })).toThrow('refused')
  expect(ask('outmGetVoByFP', { poutcode })).toMatchObject({ status: '1', remarks: 'first' })
  ask('outmCheckBill', { poutcode, remarks: 'second' })
  expect(ask('outmGetVoByFP', { poutcode })).toMatchObject({ status: 2, remarks: 'second' })
  for (const late of ['outmCheckBill', 'outmUpdate'] as const)
    expect(() => ask(late, { poutcode })).toThrow('单据状态已变更，请刷新后重试')
  expect(() => ask('outmGetVoByFP', { poutcode: 'DD1' })).toThrow('订单不存在')
})

test('a document is written in the shop that was sent, and only there it is read and changed', () => {
  const ask = openDocuments(orders)
  const { poutcode, comno } = ask('outmSave', { comno: '002', outdList: [] })
  expect([comno, ask('outmSave', { outdList: [] }).comno]).toEqual(['002', '001'])
  for (const operation of ['outmGetVoByFP', 'outmUpdate', 'outmCheckBill'] as const)
    expect(() => ask(operation, { poutcode, comno: '001' })).toThrow('订单不属于这个门店')
  expect(ask('outmCheckBill', { poutcode, comno: '002' })).toMatchObject({ status: 2, comno: '002' })
  expect(() => ask('outmSave', { comno: '999', outdList: [] })).toThrow('你没有这个门店的权限')
})

test('a list is narrowed by days, states, and fields of the document or its lines', () => {
  const ask = openDocuments(orders)
  const save = (docdate: string, itemcode: string) => ask('outmSave', { docdate, outdList: [{ itemcode }] })
  const { poutcode } = save('2024-03-05 10:00:00', 'HC1')
  ask('outmCheckBill', { poutcode })
  save('2024-03-12 10:00:00', 'HC2')
  const found = (params: Params) => ask('outmPage', params).records.map(({ docdate }: Params) => docdate.slice(8, 10))
  expect(found({ docdatestartTime: '2024-3-5', docdateendTime: '2024-3-6' })).toEqual(['05'])
  expect(found({ docdatestartTime: '2024-3-6', status: '' })).toEqual(['12'])
  expect(found({ status: '2,3' })).toEqual(['05'])
  expect(found({ itemcode: 'hc2', comno: '001,' })).toEqual(['12'])
  expect(found({ comno: '002' })).toEqual([])
})

test('documents that share operations are told apart by function code and number', () => {
  const loans: StoredDocument = { ...orders, name: '借出单', code: 'P0404', number: ['poutcode', 'JC'] }
  const ask = openDocuments(orders, loans)
  const [order, loan] = ['P0402', 'P0404'].map((functioncode) => ask('outmSave', { functioncode }))
  expect([order?.poutcode.slice(0, 2), loan?.poutcode.slice(0, 2)]).toEqual(['DD', 'JC'])
  expect(ask('outmPage', { functioncode: 'P0404' }).records).toMatchObject([{ poutcode: loan?.poutcode }])
  expect(ask('outmGetVoByFP', { poutcode: loan?.poutcode }).functioncode).toBe('P0404')
  expect(() => openDocuments(orders, { ...loans, code: 'P0402' })).toThrow('outm/save')
  expect(() => openDocuments(orders, { ...loans, number: orders.number })).toThrow('DD')
})

test('two answers to one operation are refused, also when only the path is the same', () => {
  const part = (name: OperationName) => ({ handlers: { [name]: () => null } })
  expect(() => gather([part('userPage'), part('userPage')])).toThrow('userPage has two answers')
  expect(() => gather([part('warehousedPage'), part('warehousedPageTj')])).toThrow()
  expect(() => gather([{ documents: [orders] }, part('outmSave')])).toThrow()
})

test('a seed changes nobody else’s documents', () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  onTestFinished(() => void vi.useRealTimers())
  const alone = (name: string) => writeWorld({ [name]: parts[name] ?? {} })
  const all = writeWorld(parts)
  expect(rowsOf(sales, all)).toEqual(rowsOf(sales, alone('./documents/sales.ts')))
  expect(rowsOf(purchases, all)).toEqual(rowsOf(purchases, alone('./documents/purchases.ts')))
})

test('no file of the stand-in imports itself by way of others', () => {
  const files = readdirSync('standin', { recursive: true, encoding: 'utf8' }).filter((file) => file.endsWith('.ts'))
  const imports = new Map(
    files.map((file) => {
      const paths = [...readFileSync(join('standin', file), 'utf8').matchAll(/from '(\.[^']+)'/g)]
      return [file, paths.map(([, path = '']) => join(dirname(file), path))]
    }),
  )
  // Files that import nothing, or nothing that is left, fall away; what remains goes in circles.
  const left = new Set(files)
  for (let before = 0; before !== left.size; ) {
    before = left.size
    for (const file of left) if (!imports.get(file)?.some((path) => left.has(path))) left.delete(file)
  }
  expect([...left]).toEqual([])
})
