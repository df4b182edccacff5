import { type Call, type Handlers, refuse } from '../call.ts'
import { ownerKey, traderOf } from '../market.ts'
import type { Past } from '../past.ts'
import type { Params } from '../rows.ts'
import { neighbourPerson, neighbours } from '../seed/neighbours.ts'

/** The shelves on which sellers keep what they sell in the marketplace. */

const ownerOf = (call: Call) => ownerKey(traderOf(call))
const own = (table: string, call: Call) => call.world.table(table).filter(({ owner }) => owner === ownerOf(call))
const shelvesOf = (call: Call) => own('marketShelves', call)
const binsOf = (shelf: unknown, call: Call) =>
  own('marketBins', call).filter(({ locationCode }) => locationCode === String(shelf))

const codeOf = (shelf: unknown, { binLine, binColumn }: Params) => `${shelf}-${binLine}-${binColumn}`

export const handlers: Handlers = {
  itemLocationList: (_, call) => shelvesOf(call),
  itemLocationSave({ locationCode, locationName }, call) {
    if (!locationCode || !locationName) refuse('请填写货架名称和编码')
    if (shelvesOf(call).some((one) => one.locationCode === locationCode)) refuse('货架编码已存在')
    const id = call.world.nextId('marketShelves')
    call.world.table('marketShelves').push({ id, owner: ownerOf(call), locationCode, locationName })
  },
  itemBinList: ({ locationCode }, call) => binsOf(locationCode, call),
  /** Bins without an id are new; one that is there already stays what it is. */
  itemBinSaveBatch({ itemBinSaveDTOS = [], locationCode }, call) {
    if (!shelvesOf(call).some((one) => one.locationCode === locationCode)) refuse('货架不存在')
    for (const bin of itemBinSaveDTOS as Params[]) {
      const binCode = codeOf(locationCode, bin)
      if (binsOf(locationCode, call).some((one) => one.binCode === binCode)) continue
      const { binLine, binColumn } = bin
      call.world.table('marketBins').push({
        ...{ id: call.world.nextId('marketBins'), owner: ownerOf(call), locationCode, binCode },
        ...{ binLine, binColumn, usedRate: 0, status: 0, remarks: '' },
      })
    }
  },
  itemBinUpdate({ id, usedRate, status, remarks }, call) {
    const bin = own('marketBins', call).find((one) => String(one.id) === String(id)) ?? refuse('仓位不存在')
    if (!(Number(usedRate) >= 0 && Number(usedRate) <= 100)) refuse('使用率必须在0到100之间')
    Object.assign(bin, { usedRate: Number(usedRate), status: Number(status), remarks })
  },
}

export function seed({ world, firm, roll }: Past) {
  const owners = [firm.users[0]!, neighbours[0]!].map(({ cid }) => String(cid))
  for (const owner of [...owners, `M${neighbourPerson.id}`])
    for (const locationCode of ['A', 'B']) {
      const locationName = `${locationCode}货架`
      world.table('marketShelves').push({ id: world.nextId('marketShelves'), owner, locationCode, locationName })
      for (let place = 0; place < 12; place++) {
        const [binLine, binColumn] = [1 + Math.floor(place / 6), 1 + (place % 6)]
        world.table('marketBins').push({
          ...{ id: world.nextId('marketBins'), owner, locationCode, binLine, binColumn },
          binCode: codeOf(locationCode, { binLine, binColumn }),
          usedRate: roll(21) * 5,
          status: place === 11 ? -1 : 0,
          remarks: place === 11 ? '层板松动' : '',
        })
      }
    }
}
