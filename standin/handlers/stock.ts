import { type Handlers, refuse } from '../call.ts'
import { now } from '../dates.ts'
import { moveGoods, reprice, revalue, trades } from '../journals/stock.ts'
import type { Params } from '../rows.ts'

const picked = (entries: readonly Params[], fields: string) =>
  entries.slice(0, 30).map((entry) => Object.fromEntries(fields.split(' ').map((field) => [field, entry[field]])))

/** What a record of the stock says of the goods themselves; quantities only move with documents. */
const names =
  'itemname groupno userdefcode attribute1 attribute2 attribute3 attribute4 attribute5 attributecode itemremarks'
const prices = 'price tradeprice transferprice refprice3'
const given = (record: Params, fields: string) =>
  Object.fromEntries(fields.split(' ').flatMap((field) => (field in record ? [[field, record[field]]] : [])))

export const handlers: Handlers = {
  stcokmUpdate({ id, ...sent }, call) {
    const row = call.world.stock.find((row) => String(row.id) === String(id)) ?? refuse('库存记录不存在')
    const about = given(sent, names)
    const item = call.world.items.find(({ itemmitemcode }) => itemmitemcode === row.itemcode)
    for (const [field, value] of Object.entries(about)) if (item) item[`itemm${field}`] = value
    for (const other of call.world.stock) if (other.itemcode === row.itemcode) Object.assign(other, about)
    const correction = { docno: row.itemcode, functioncode: 'P0602', comno: row.comno, docdate: now() }
    const figures = Object.entries(given(sent, prices)).map(([tier, price]) => [tier, Number(price) || 0])
    reprice(call, correction, row, Object.fromEntries(figures))
    const { costprice = row.costprice, notaxcostprice = row.notaxcostprice } = sent
    revalue(call, correction, row, Number(costprice) || 0)
    row.notaxcostprice = Number(notaxcostprice) || 0
    const place = given(sent, 'location locationcode bin')
    const qty = row.stockqty
    if (qty && Object.entries(place).some(([field, value]) => row[field] !== value))
      moveGoods(call, correction, [
        { ...row, qty: -qty },
        { ...row, ...place, qty, worth: qty * row.costprice },
      ])
    return null
  },
  /** What became of goods lately, and what the other shops have of them. */
  stcokmDetail({ itemcode, comno: shop }, { world, session }) {
    if (!world.items.some(({ itemmitemcode }) => itemmitemcode === itemcode)) refuse('商品不存在')
    const others = world.shops.filter(({ comno }) => comno !== (shop ?? session.comno))
    return {
      stockds: others.flatMap(({ comno, name }) => {
        const rows = world.stock.filter((row) => row.comno === comno && row.itemcode === itemcode)
        const salesqty = rows.reduce((sum, row) => sum + row.salesqty, 0)
        return rows
          .slice(0, 1)
          .map(({ unit, price }) => ({ comnoname: name, suppliername: name, salesqty, unit, price }))
      }),
      indAppDTOS: picked(trades(world, 'P0201', itemcode), 'suppliername docdate qty unit incost'),
      outdAppDTOS: picked(
        trades(world, 'P0401', itemcode),
        'customername docdate suppliername qty unit price falseprice',
      ).map((sale) => ({ ...sale, qty: -Number(sale.qty) })),
    }
  },
}
