import { expect, test } from 'vitest'
import { openBackend } from './backend.ts'

const namesOf = ({ records }: { records: { customername: string }[] }) =>
  records.map(({ customername }) => customername)

test('a list of customers is narrowed by what is typed, and comes twenty at a time', () => {
  const { ask } = openBackend()
  const all = ask('customermPage', { comno: '001', isblacklist: 0, current: 1, size: 20 })
  const found = ask('customermPage', { comno: '', value: '滨江顺达', current: 1, size: 20 })
  expect(all.records).toHaveLength(20)
  expect(all.total).toBeGreaterThan(1000)
  expect(found.total).toBe(6)
  expect(namesOf(found).every((name) => name.startsWith('滨江顺达'))).toBe(true)
  const { handphone, customername } = found.records[3]
  expect(namesOf(ask('customermPage', { value: handphone }))).toEqual([customername])
  expect(ask('customermPage', { value: '没有这个客户' })).toMatchObject({ records: [], total: 0 })

  const second = ask('customermPage', { comno: '001', isblacklist: 0, current: 2, size: 20 })
  expect(namesOf(second)).not.toContain(namesOf(all)[0])
})

test('a user may be limited to their own customers', () => {
  const { ask, session } = openBackend()
  session.usercode = 'Y002'
  const { records, total } = ask('customermPage', { comno: '', isVehsalesActivity: '2' })
  expect(total).toBeGreaterThan(0)
  expect(total).toBeLessThan(ask('customermPage', { comno: '', isVehsalesActivity: '1' }).total)
  expect(new Set(records.map(({ relasalesman }: any) => relasalesman))).toEqual(new Set(['林可']))
})

const books = [
  {
    kind: '客户',
    save: 'customermSave',
    update: 'customermUpdate',
    get: 'customerm',
    list: 'customermPage',
    rename: 'updateCustomerUsername',
  },
  {
    kind: '供应商',
    save: 'customermSaveSupplier',
    update: 'updateSupplier',
    get: 'getSupplier',
    list: 'customermPageSupplier',
    rename: 'updateSupplierUsername',
  },
] as const

test.each(books)('a saved $kind comes back with everything that was sent', ({ save, update, get, list }) => {
  const { ask } = openBackend()
  const sent = {
    customername: '望江"老陈"\\汽修',
    partssalesprice: 'refprice3',
    arrearlimitamount: '3000',
    isthreepf: '0',
    piclist: ['https://pictures.test/1.png'],
    customertaglist: [{ tag: '回访', checkis: 0, remark: '' }],
    favouritecolour: '红',
  }
  const { customercode } = ask(save, { ...sent, comno: '001', shopCode: '001', cid: 9001 })
  expect(ask(get, { customercode })).toMatchObject(sent)
  expect(ask(list, { current: 1, size: 20 }).records[0]).toMatchObject({ customercode, isblacklist: 0 })

  ask(update, { customercode, customername: '望江汽修', remarks: '周末休息' })
  expect(ask(get, { customercode })).toMatchObject({ ...sent, customername: '望江汽修', remarks: '周末休息' })
})

test.each(books)('a $kind needs a name of its own', ({ kind, save, rename, list }) => {
  const { ask } = openBackend()
  const [first, second] = ask(list).records
  const record = { partssalesprice: 'price' }
  expect(() => ask(save, { ...record, customername: '' })).toThrow(
    expect.objectContaining({ msg: `${kind}名称不能为空` }),
  )
  expect(() => ask(save, { ...record, customername: first.customername })).toThrow(
    expect.objectContaining({ msg: `${kind}名称不能重复` }),
  )
  expect(() => ask(rename, { ...second, customername: first.customername })).toThrow()
  expect(() => ask(rename, { customercode: 'K0', customername: '新名称' })).toThrow(
    expect.objectContaining({ msg: `${kind}不存在` }),
  )
  ask(save, { ...record, customername: first.customername, customernameRepetition: '1' })
})

test('stopping, starting and reviewing move a customer from tab to tab', () => {
  const { ask } = openBackend()
  const counts = () =>
    [0, 1, 2].map((isblacklist) => ask('customermPage', { comno: '001', isblacklist, size: 1 }).total)
  const [enabled, stopped, pending] = counts()
  const [{ customercode }] = ask('customermPage', { comno: '001', isblacklist: 0 }).records

  ask('customermStop', { customercodelist: customercode })
  expect(counts()).toEqual([enabled - 1, stopped + 1, pending])
  ask('customermStart', { customercodelist: [customercode] })
  expect(counts()).toEqual([enabled, stopped, pending])
  expect(() => ask('updateCustomermStatus', { customercode })).toThrow()

  const [applicant] = ask('customermPage', { comno: '001', isblacklist: 2 }).records
  ask('updateCustomermStatus', applicant)
  ask('customermDelete', { customercodelist: applicant.customercode })
  expect(counts()).toEqual([enabled, stopped, pending - 1])
  expect(() => ask('customerm', applicant)).toThrow()
})

test('nobody owes anything who is gone', () => {
  const { ask } = openBackend()
  const { records } = ask('customermPage', { comno: '001', isblacklist: 0, size: 100 })
  const remove = ({ customercode }: any) => ask('customermDelete', { customercodelist: [customercode] })
  expect(() => remove(records.find(({ totalbalanceamount }: any) => totalbalanceamount))).toThrow('不能删除')

  const gone = records.find(({ totalbalanceamount }: any) => !totalbalanceamount)
  const [goods] = ask('warehousemPage', { salesqty: 1, iszerostock: 0 }).records
  const outdList = [{ ...goods, qty: 1, amount: 90 }]
  const bill = ask('outmSave', { ...gone, isarrear: 1, outdList })
  remove(gone)
  expect(() => ask('outmCheckBill', bill)).toThrow('客户已删除，请重新选择')
})

test('a new name also stands on the bills of the past', () => {
  const { ask } = openBackend()
  const [{ customercode, poutcode }] = ask('outmPage').records
  ask('updateCustomerUsername', { customercode, customername: '改名后的客户' })
  expect(ask('outmGetVoByFP', { poutcode }).customername).toBe('改名后的客户')
})

test('one delivery address is the default', () => {
  const { ask } = openBackend()
  const [{ customercode }] = ask('customermPage').records
  const address = { customercode, linkman: '阿强', handphone: '13800000000', address: '后门', isdefault: 1 }
  ask('customermAddressSaveOne', address)
  const { records } = ask('customermAddressPage', { customercode, size: 100 })
  expect(records).toHaveLength(2)
  expect(records.filter(({ isdefault }: any) => isdefault === 1)).toMatchObject([address])
  expect(ask('customerm', { customercode }).customeraddresslist).toHaveLength(2)
  expect(() => ask('customermAddressUpdateOne', { ...address, id: 1 })).toThrow()
})

test('staff are found by shop and position, and sign in with the password they are given', () => {
  const { ask } = openBackend()
  const staff = { username: '马晓峰', handphone1: '13912345678', comnocode: '002', password: '345678', issalesman: 1 }
  const { usercode } = ask('userSave', staff)
  const { password, ...shown } = staff
  expect(ask('user', { usercode })).toMatchObject(shown)
  expect(ask('user', { usercode })).not.toHaveProperty('password')
  expect(ask('userPage', { comno: '001', value: '马晓峰' }).total).toBe(0)
  expect(ask('userPage', { comno: '002', value: '马晓峰' }).total).toBe(1)
  const salesmen = (comno = '002') =>
    ask('getUserPasition', { field: 2, comno }).records.map(({ username }: any) => username)
  expect(salesmen()).toContain('马晓峰')
  expect(salesmen('001')).not.toContain('马晓峰')
  ask('userStop', { usercodelist: usercode })
  expect(salesmen()).not.toContain('马晓峰')
  expect(() => ask('userSave', staff)).toThrow(expect.objectContaining({ msg: '手机号已被使用' }))

  ask('userUpdate', { usercode: 'Y001', password: '' })
  ask('login', { cid: '9001', username: 'admin', password: '123456' })
  ask('userChangePassword', { usercode: 'Y001', newPassword: '654321', oldPassword: '123456' })
  expect(() => ask('login', { cid: '9001', username: 'admin', password: '123456' })).toThrow()
})
