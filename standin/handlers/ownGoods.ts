import { type Call, type Handlers, refuse, timeOf } from '../call.ts'
import { findItem, isOwn, marketItems, shownItem, traderOf } from '../market.ts'
import { byName, equals, holds, isGiven, narrow, type Params, paged } from '../rows.ts'

/** What sellers do with their own goods in the marketplace. */

const entered =
  'itemName classifyCode classifyName parentClassifyCode groupNo userdefCode salesQty bin locationCode location itemPlace itemCondition quality price showPrice photo videoAddress remarks carBrand carModel carSeries carYear'.split(
    ' ',
  )
const carFields = 'brand model series year'.split(' ')
const only = (record: Params, fields: string[]): Params =>
  Object.fromEntries(fields.flatMap((field) => (field in record ? [[field, record[field]]] : [])))

const ownItem = (id: unknown, call: Call) => {
  const item = findItem(id, call)
  return isOwn(item, call) ? item : refuse('商品不存在')
}

/** The marketplace looks at goods for a minute, or lets them in at once when the switch says so. */
function review(item: Params, { world }: Call) {
  const since = Number(item.reviewed ?? 0)
  if (Number(item.status) === 3 && since && (world.switches.ships || Date.now() - since > 60_000)) item.status = 1
  return item
}

function check(item: Params) {
  for (const field of ['itemName', 'classifyCode', 'itemPlace', 'itemCondition', 'quality', 'price', 'photo'])
    if (!isGiven(item[field])) refuse('商品资料不完整')
  if (!(Number(item.price) >= 0)) refuse('销售价格不正确')
}
const carsWithIds = (cars: Params[], { world }: Call) =>
  cars.map((car) => ({ ...only(car, carFields), id: car.id ?? world.nextId('marketCars') }))
/** At least the car that the goods are offered for. */
const carsOf = ({ itemCarDTOList, carBrand, carModel, carSeries, carYear }: Params, call: Call) =>
  carsWithIds(
    itemCarDTOList?.length
      ? itemCarDTOList
      : [{ brand: carBrand, model: carModel, series: carSeries, year: carYear }].filter(({ model }) => model),
    call,
  )

const tests = {
  status: equals('status'),
  value: holds('itemName', 'quality', 'carBrand', 'carModel', 'carSeries', 'groupNo'),
  ...byName(holds, 'groupNo userdefCode itemName'),
  ...byName(equals, 'bin itemPlace itemCondition quality'),
  classifyCode: ({ classifyCode }: Params, wanted: unknown) => String(classifyCode).startsWith(String(wanted)),
}

export const handlers: Handlers = {
  shopapiitemGetItemPage(params, call) {
    const own = marketItems(call.world).filter((item) => isOwn(item, call))
    const { records, ...page } = paged(
      narrow(
        own.map((item) => review(item, call)),
        params,
        tests,
      ),
      params,
    )
    return { ...page, records: records.map((item) => shownItem(item, call)) }
  },
  shopapiitemSave(sent, call) {
    const item = { ...only(sent, entered), ...traderOf(call) }
    check(item)
    const now = timeOf(call)
    const made = {
      ...item,
      ...{ id: call.world.nextId('marketItems'), status: 0, createdAt: now, updatedAt: now },
      itemCarDTOList: carsOf(sent, call),
    }
    marketItems(call.world).unshift(made)
    return shownItem(made, call)
  },
  shopapiitemUpdate(sent, call) {
    const item = ownItem(sent.id, call)
    if (Number(item.status) === 3) refuse('商品审核中，不能修改')
    const changed = { ...item, ...only(sent, entered) }
    check(changed)
    Object.assign(item, changed, { itemCarDTOList: carsOf({ ...item, ...sent }, call), updatedAt: timeOf(call) })
    return shownItem(item, call)
  },
  shopapiitemPutaway({ id }, call) {
    const item = ownItem(id, call)
    if (![0, 2].includes(Number(item.status))) refuse('商品状态已变更，请刷新后重试')
    Object.assign(item, { status: 3, reviewed: Date.now() })
  },
  shopapiitemDown({ id }, call) {
    const item = ownItem(id, call)
    if (Number(item.status) !== 1) refuse('商品状态已变更，请刷新后重试')
    item.status = 2
  },

  shopapIitemCarGetByItemId: ({ itemId }, call) => {
    const item = findItem(itemId, call)
    item.itemCarDTOList = carsWithIds(item.itemCarDTOList ?? [], call)
    return item.itemCarDTOList.map((car: Params) => ({ ...car, itemId }))
  },
  shopapIitemCarSave(cars, call) {
    for (const car of Object.values(cars) as Params[]) {
      const item = ownItem(car.itemId, call)
      if (!car.model) refuse('请选择车型')
      item.itemCarDTOList = carsWithIds([...(item.itemCarDTOList ?? []), car], call)
    }
  },
  shopapIitemCarDelete({ ids }, call) {
    const gone = String(ids).split(',')
    for (const item of marketItems(call.world).filter((one) => isOwn(one, call)))
      item.itemCarDTOList = item.itemCarDTOList?.filter((car: Params) => !gone.includes(String(car.id)))
  },
}
