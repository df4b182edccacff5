import { isIn, type Step } from '@/lists/steps'
import type { Party } from '@/records/people'
import { openPage } from '@/runtime/pages'
import { changeSteps, type Records, renameStep } from './parties'

/** What can be done with a supplier in a list. */
export const supplierSteps = (records: Records, change = changeSteps(records)): Step<Party>[] => [
  { name: '修改', right: editRight, next: ({ customercode }) => openSupplier(customercode, records.restart) },
  { ...change('停用', 'customermStopSupplier'), right: 'sys:4081', fits: isIn('isblacklist', 0) },
  { ...change('启用', 'customermStartSupplier'), right: 'sys:4084', fits: isIn('isblacklist', 1) },
  { ...change('审核', 'updateCustomermStatus'), right: 'sys:4835', fits: isIn('isblacklist', 2) },
  { ...renameStep('updateSupplierUsername', records), right: 'sys:4087' },
  { ...change('删除', 'customermDeleteSupplier'), way: 'end', right: 'sys:4090' },
]
export const editRight = 'sys:4078'

/** Opens the record of a supplier, or an empty one without a `code`. */
export const openSupplier = (code: string | undefined, backData: () => unknown) =>
  openPage('pages/user/supplier/add/add', { code }, { backData })
