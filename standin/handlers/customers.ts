import { type Call, type Handlers, refuse } from '../call.ts'
import { daysAgo } from '../dates.ts'
import { findParty, openBook, sameName } from '../parties.ts'
import { mustHold } from '../rights.ts'
import { byName, equals, holds, inShop, isGiven, type Params, paged } from '../rows.ts'
import { comeDays } from '../seed/filters.ts'
import { switchesOf, userOf } from '../users.ts'
import type { World } from '../world.ts'

const search = holds('customername', 'handphone', 'linkman')

const book = openBook({
  table: 'customers',
  name: '客户',
  prefix: 'K',
  fields: { code: 'customercode', name: 'customername' },
  tests: {
    value: search,
    wbcode: search,
    customername: search,
    ...byName(holds, 'handphone linkman customertype relasalesman'),
    salesman: equals('relasalesman'),
    comno: inShop('comno'),
    isblacklist: equals('isblacklist'),
    isthreepf: equals('isthreepf'),
    notComeDay: ({ lastcomedate }, place) => !(lastcomedate > daysAgo(comeDays[place] ?? 0)),
  },
})

/** One address at most is the default. */
function keepAddress(addresses: Params[], address: Params) {
  if (!isGiven(address.linkman)) refuse('请填写联系人')
  if (!isGiven(address.handphone)) refuse('请填写联系号码')
  if (Number(address.isdefault) === 1) for (const other of addresses) other.isdefault = 0
  const known = addresses.find(({ id }) => String(id) === String(address.id))
  if (known) Object.assign(known, address)
  else addresses.push(address)
}
const addressesOf = (world: World, { customercode }: Params): Params[] => {
  const customer = findParty(world.customers, customercode)
  customer.customeraddresslist ??= []
  return customer.customeraddresslist
}

export const counters = {
  微客待审核: (call: Call): number => book.page({ comno: call.session.comno, isblacklist: 2 }, call).total,
}

export const handlers: Handlers = {
  customermPage({ isVehsalesActivity, ...params }, call) {
    const { username } = userOf(call.world, call.session.usercode)
    return book.page({ ...params, salesman: String(isVehsalesActivity) === '2' ? username : '' }, call)
  },
  customermPageoutm: (params, call) => book.page({ ...params, isblacklist: 0 }, call),
  customerm: book.get,
  customermListByName: (params, { world }) =>
    sameName(Number(params.type) === 1 ? world.suppliers : world.customers, params),
  customermSave(params, call) {
    if (!isGiven(params.partssalesprice)) refuse('价格取向不能为空')
    const { arrearlimitamount: limit } = params
    if (isGiven(limit) && Number(limit) !== Number(switchesOf(call.world).addCustomermArrearLimit))
      mustHold('4060', call)
    return book.save(params, call)
  },
  customermUpdate: book.update,
  customermUpdateAapp: book.update,
  customermStop: book.stop,
  customermStart: book.start,
  customermDelete: book.remove,
  updateCustomerUsername: book.rename,
  /** Reviews suppliers as well. */
  updateCustomermStatus({ customercode }, { world }) {
    const party = findParty([...world.customers, ...world.suppliers], customercode)
    if (Number(party.isblacklist) !== 2) refuse('客户不是待审核状态')
    party.isblacklist = 0
  },

  customermAddressPage: (params, { world }) =>
    paged(
      addressesOf(world, params).map((address) => ({ ...address, customercode: params.customercode })),
      params,
    ),
  customermAddressSaveOne: (address, { world }) =>
    keepAddress(addressesOf(world, address), { ...address, id: world.nextId('addresses') }),
  customermAddressUpdateOne(address, { world }) {
    const addresses = addressesOf(world, address)
    if (!addresses.some(({ id }) => String(id) === String(address.id))) refuse('地址不存在')
    keepAddress(addresses, address)
  },
}
