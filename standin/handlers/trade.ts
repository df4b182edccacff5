import { type Call, fits, type Handlers, isGiven, type Params, paged, refuse } from '../call.ts'
import { binsOf, unitGroups, warehouses } from '../seed/firm.ts'

/** What bills are made of: goods on stock, warehouses, and the partners with their addresses. */

const goodsFields = ['itemcode', 'itemname', 'groupno', 'userdefcode', 'attribute1', 'attribute2', 'attribute4']

function stock(params: Params, { world, session }: Call) {
  const { querykey, keyword, value, comno, iszerostock, salesqty, attribute5 } = params
  const narrowing = ['itemcode', 'itemname', 'groupno', 'attribute1', 'attribute2', 'attribute4', 'location', 'bin']
  const category = String(attribute5 ?? '')
    .split('/')
    .pop()
  return paged(
    world.stock.filter(
      (row) =>
        row.comno === (comno || session.comno) &&
        (String(iszerostock) === '1' || row.salesqty > 0) &&
        (String(salesqty) !== '1' || row.salesqty > 0) &&
        fits(row, querykey, goodsFields) &&
        fits(row, keyword ?? value, goodsFields) &&
        fits(row, category, ['attribute5']) &&
        narrowing.every((field) => fits(row, params[field], [field])),
    ),
    params,
  )
}

const partners =
  (kind: 'customers' | 'suppliers') =>
  (params: Params, { world }: Call) =>
    paged(
      world[kind].filter(
        (party) =>
          Number(party.isblacklist) === 0 && fits(party, params.customername, ['customername', 'linkman', 'handphone']),
      ),
      params,
    )

export const trade: Handlers = {
  warehousemPage: stock,
  stockmInmoutmpage: stock,
  itemmFindListNotIdItemm: stock,
  itemUnitsList: ({ unitscode }) => unitGroups[unitscode]?.units ?? [],
  locationList: (_params, { session }) => warehouses.filter(({ comno }) => comno === session.comno),
  findWarehouseQueryList: () => warehouses,
  binPage: ({ locationcode, ...params }) => paged(binsOf(locationcode), { size: 50, ...params }),
  getUserPasition: ({ field }, { world }) =>
    paged(
      world.users.filter((user) => (Number(field) === 1 ? user.isbuyer : Number(field) === 2 ? user.issalesman : true)),
      { size: 100 },
    ),

  customermPageoutm: partners('customers'),
  customermPageSupplier: partners('suppliers'),
  customermAddressPage: ({ customercode, ...params }, { world }) =>
    paged(
      world.addresses.filter((address) => address.customercode === customercode),
      params,
    ),
  customermAddressSaveOne(address, { world }) {
    if (!isGiven(address.customercode)) refuse('客户不能为空')
    keepOneDefault(world.addresses, address)
    world.addresses.push({ ...address, id: world.nextId() })
  },
  customermAddressUpdateOne(address, { world }) {
    const known = world.addresses.find(({ id }) => id === address.id) ?? refuse('地址不存在')
    keepOneDefault(world.addresses, address)
    Object.assign(known, address)
  },
}

function keepOneDefault(addresses: Params[], { customercode, isdefault }: Params) {
  if (Number(isdefault) !== 1) return
  for (const address of addresses) if (address.customercode === customercode) address.isdefault = 0
}
