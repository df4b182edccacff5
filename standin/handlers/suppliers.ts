import type { Handlers } from '../call.ts'
import { openBook } from '../parties.ts'
import { byName, equals, holds, inShop } from '../rows.ts'

const search = holds('customername', 'handphone', 'linkman')

const book = openBook({
  table: 'suppliers',
  name: '供应商',
  prefix: 'G',
  fields: { code: 'suppliercode', name: 'suppliername' },
  tests: {
    value: search,
    wbcode: search,
    customername: search,
    ...byName(holds, 'handphone linkman suppliertype'),
    comno: inShop('comno'),
    isblacklist: equals('isblacklist'),
  },
})

export const handlers: Handlers = {
  customermPageSupplier: book.page,
  customermFindSupplierPage: (params, call) => book.page({ ...params, isblacklist: 0 }, call),
  getSupplier: book.get,
  customermSaveSupplier: book.save,
  updateSupplier: book.update,
  customermStopSupplier: book.stop,
  customermStartSupplier: book.start,
  customermDeleteSupplier: book.remove,
  updateSupplierUsername: book.rename,
}
