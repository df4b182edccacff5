import type { Handlers } from '../call.ts'
import { equals, holds, inShop } from '../narrow.ts'
import { openBook } from './parties.ts'

const search = holds('customername', 'handphone', 'linkman')

const book = openBook({
  table: 'suppliers',
  name: '供应商',
  prefix: 'G',
  bills: { table: 'inm', code: 'suppliercode', name: 'suppliername' },
  tests: {
    value: search,
    wbcode: search,
    customername: search,
    handphone: holds('handphone'),
    linkman: holds('linkman'),
    suppliertype: holds('suppliertype'),
    comno: inShop('comno'),
    isblacklist: equals('isblacklist'),
  },
})

export const suppliers: Handlers = {
  customermPageSupplier: book.page,
  customermFindSupplierPage: (params, call) => book.page({ ...params, isblacklist: 0 }, call),
  getSupplier: book.find,
  customermSaveSupplier: book.save,
  updateSupplier: book.update,
  customermStopSupplier: book.stop,
  customermStartSupplier: book.start,
  customermDeleteSupplier: book.remove,
  updateSupplierUsername: book.rename,
}
