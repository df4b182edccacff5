import { book } from '../book.ts'
import type { Handlers } from '../call.ts'
import { ownerKey, traderOf } from '../market.ts'
import type { Past } from '../past.ts'
import { neighbours } from '../seed/neighbours.ts'

/** Who takes the parcels of those who sell in the marketplace. */
const carriers = book('marketCarriers', (call) => ownerKey(traderOf(call)), 'isDefault')

export const handlers: Handlers = {
  userLogisticsPage: carriers.page,
  userLogisticsSave: carriers.save,
  userLogisticsUpdate: carriers.update,
  userLogisticsDelete: carriers.remove,
}

export function seed({ world, firm }: Past) {
  for (const { cid } of [firm.users[0]!, neighbours[0]!])
    ['顺丰速运', '德邦物流', '中通快递'].forEach((logistics, place) => {
      const id = world.nextId('marketCarriers')
      world.table('marketCarriers').push({ id, owner: String(cid), logistics, isDefault: Number(place === 1) })
    })
}
