import type { RowAction } from '@/components/RowActions.vue'
import type { Party } from '@/records/people'
import { openPage } from '@/runtime/pages'
import { changeAction, isIn, type Records, renameAction } from './parties'

/** What can be done with a supplier in a list. */
export const supplierActions = (records: Records): RowAction<Party>[] => [
  { text: '修改', code: editRight, run: ({ customercode }) => openSupplier(customercode, records.restart) },
  { ...changeAction('停用', 'customermStopSupplier', records), code: 'sys:4081', fits: isIn(0) },
  { ...changeAction('启用', 'customermStartSupplier', records), code: 'sys:4084', fits: isIn(1) },
  { ...changeAction('审核', 'updateCustomermStatus', records), code: 'sys:4835', fits: isIn(2) },
  { ...renameAction('updateSupplierUsername', () => records.refresh()), code: 'sys:4087' },
  { ...changeAction('删除', 'customermDeleteSupplier', records), code: 'sys:4090' },
]
export const editRight = 'sys:4078'

/** Opens the record, or an empty one. */
export const openSupplier = (code: string | undefined, backData: () => unknown) =>
  openPage('pages/user/supplier/add/add', { code }, { backData })
