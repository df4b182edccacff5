import { type Handlers, refuse } from '../call.ts'
import { trades } from '../journals/stock.ts'
import type { Params } from '../rows.ts'

const picked = (entries: readonly Params[], fields: string) =>
  entries.slice(0, 30).map((entry) => Object.fromEntries(fields.split(' ').map((field) => [field, entry[field]])))

export const handlers: Handlers = {
  /** What became of goods lately, and what the other shops have of them. */
  stcokmDetail({ itemcode }, { world, session }) {
    if (!world.items.some(({ itemmitemcode }) => itemmitemcode === itemcode)) refuse('商品不存在')
    const others = world.shops.filter(({ comno }) => comno !== session.comno)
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
