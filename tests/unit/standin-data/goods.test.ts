import { expect, test } from 'vitest'
import { openBackend } from './backend.ts'

const picker = { current: 1, size: 20, iszerostock: '1', type: 1 }
const newItem = {
  itemmitemname: '陶瓷刹车片 "加强"',
  itemmgroupno: 'ZZ-90210',
  itemmattribute5: '前刹车片',
  itemmattributecode: '030101',
  itemmunit: '副',
  itemmismultiunit: 0,
  itemmispriceuniform: 1,
  itemmpiclist: [],
  detailsigndescription: '<p>适合山路</p>',
  specificationshop: [{ type: 1, comno: '001', price: '88.50', tradeprice: '70', costprice: '50', itemcode: '' }],
  putaway: [{ comno: '001', upshelf: '2', upshelfstartdate: '', upshelfenddate: '' }],
  appType: 1,
}

test('goods are found by name, code, OE number and model, in the own shop only', () => {
  const { ask } = openBackend()
  const found = ask('warehousemPage', { ...picker, querykey: '火花塞' })
  expect(found.total).toBe(6)
  const [row] = found.records
  for (const querykey of [row.itemcode, row.groupno.toLowerCase()])
    expect(ask('warehousemPage', { ...picker, querykey }).records).toEqual([row])
  expect(ask('warehousemPage', { ...picker, querykey: row.attribute2 }).total).toBeGreaterThan(0)
  expect(ask('warehousemPage', { ...picker, comno: '002' }).records[0].location).toBe('城西仓')
  expect(ask('warehousemPage', { ...picker, querykey: '没有的东西' }).records).toEqual([])
})

test('what is out of stock shows on demand', () => {
  const { ask } = openBackend()
  const count = (params: object) => ask('stockmPageSummary', params).total
  const all = count({ iszerostock: '1' })
  const inStock = count({ iszerostock: '0' })
  expect(inStock).toBeLessThan(all)
  expect(count({ iszerostock: '1', salesqty: 1 })).toBe(inStock)
  expect(count({ iszerostock: '1', salesqty: 'false' })).toBe(inStock)
  expect(count({ iszerostock: '1', salesqty: 'true' })).toBe(all)
})

test('an item that lies in two places counts once, with all of its stock', () => {
  const { ask } = openBackend()
  const [row] = ask('stockmPageSummary', { iszerostock: 1, querykey: '防冻液' }).records
  const places = ask('pageStcokm', { iszerostock: 1, itemcode: row.itemcode }).records
  expect(places.map(({ location }: any) => location)).toEqual(['油品仓', '一号仓'])
  expect(row.stockqty).toBe(places[0].stockqty + places[1].stockqty)
})

test('a new item comes back as it was sent, and can be picked at its price', () => {
  const { ask } = openBackend()
  const { itemcode } = ask('goodsSave', { ...newItem, comno: '001', shopCode: '001', cid: 9001 })
  const record = ask('goodsItemm', { itemcode })
  expect(record).toMatchObject({ ...newItem, specificationshop: [{ type: 1, price: 88.5, tradeprice: 70 }] })
  for (const operation of ['warehousemPage', 'stockmInmoutmpage', 'goodsPage'] as const)
    expect(ask(operation, { ...picker, querykey: 'ZZ-90210' }).records).toMatchObject([
      { itemcode, itemname: newItem.itemmitemname, price: 88.5, salesqty: 0 },
    ])
  expect(() => ask('goodsSave', { ...newItem, itemmattribute5: '' })).toThrow()
  expect(() => ask('goodsUpdate', { ...newItem, itemmitemcode: 'HC0' })).toThrow()
})

test('a new item gets its bin with the first that are bought, and is sold from there', () => {
  const { ask } = openBackend()
  const { itemcode } = ask('goodsSave', newItem)
  const offered = () => ask('warehousemPage', { ...picker, itemcode }).records
  const [row] = offered()
  const indList = [{ ...row, bin: 'B-02', qty: 12, incost: 50 }]
  const { pincode } = ask('inmSave', { suppliercode: 'G0001', suppliername: '甲', indList })
  ask('inmCheckBill', { pincode })
  expect(offered()).toMatchObject([{ bin: 'B-02', salesqty: 12 }])
  const outdList = [{ ...offered()[0], qty: 2, amount: 177 }]
  const { poutcode } = ask('outmSave', { customercode: 'K00001', customername: '新客户', outdList })
  ask('outmCheckBill', { poutcode })
  expect(offered()).toMatchObject([{ bin: 'B-02', salesqty: 10 }])
})

test('a price holds in all shops or in the own one', () => {
  const { ask, session } = openBackend()
  const { itemcode } = ask('goodsSave', newItem)
  const prices = () =>
    ['001', '002'].map((comno) => ask('warehousemPage', { ...picker, comno, itemcode }).records[0].price)
  const change = (price: string, itemmispriceuniform: number) =>
    ask('goodsUpdate', { itemmitemcode: itemcode, itemmispriceuniform, specificationshop: [{ price }] })
  change('90', 1)
  expect(prices()).toEqual([90, 90])
  session.comno = '002'
  change('95', 0)
  expect(prices()).toEqual([90, 95])
  expect(ask('goodsItemm', { itemcode }).specificationshop).toMatchObject([{ price: 95, tradeprice: 70 }])
})

test('a category stands for those below it, and takes its goods off the shelf', () => {
  const { ask } = openBackend()
  const [engine] = ask('AttributeTypeTree')
  const [filters] = engine.children
  const count = (params: object) => ask('goodsPage', params).total
  const parts = filters.children.map(({ label }: any) => count({ attribute5: label }))
  expect(parts).toHaveLength(4)
  expect(count({ attribute5: filters.label })).toBe(parts.reduce((sum: number, part: number) => sum + part, 0))

  expect(count({ attribute5: filters.label, shopsale: 1 })).toBeGreaterThan(0)
  ask('AttributeTypeOffshelf', filters)
  expect(count({ attribute5: filters.label, shopsale: 1 })).toBe(0)
  const [{ shopsale, children }] = ask('AttributeTypeTree')
  expect([shopsale, children[0].shopsale, children[0].children[0].shopsale, children[1].shopsale]).toEqual([1, 0, 0, 1])
})

test('categories are added three levels deep, renamed with their goods, and deleted when empty', () => {
  const { ask } = openBackend()
  const add = (pid: string, attributetype: string) => ask('AttributeTypeSave', { pid, attributetype, shopsale: 1 })
  const top = add('-', '工具')
  const middle = add(top.attributecode, '手动工具')
  const leaf = add(middle.attributecode, '扳手')
  expect(ask('AttributeTypeTree').pop()).toMatchObject({
    label: '工具',
    level: 1,
    children: [{ pname: '工具', level: 2, children: [{ label: '扳手', level: 3, children: [] }] }],
  })
  expect(() => add(leaf.attributecode, '梅花扳手')).toThrow()
  expect(() => add(middle.attributecode, '扳手')).toThrow()

  const { itemcode } = ask('goodsSave', {
    ...newItem,
    itemmattribute5: '扳手',
    itemmattributecode: leaf.attributecode,
  })
  ask('AttributeTypeUpdate', { id: leaf.id, attributetype: '活动扳手', shopsale: 1 })
  expect(ask('goodsItemm', { itemcode }).itemmattribute5).toBe('活动扳手')
  expect(ask('goodsPage', { attribute5: '活动扳手' }).records).toMatchObject([{ itemcode, attribute5: '活动扳手' }])
  expect(() => ask('AttributeTypeDelete', { attributecodes: top.attributecode })).toThrow()
})
