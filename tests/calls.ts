import { $u, attempt } from '@/api'
import { everyRow, type Listing } from '@/api/everyRow'
import type { Taking } from '@/api/request'
import type { Box, InboundTask } from '@/records/warehouse'

/** Calls that must not compile. Nothing runs them: `npm run check` fails when one of them is no longer an error. */
export const mistakes = () => [
  // @ts-expect-error a field is misspelt
  $u.run('entermIsInmUnCheckBill', { billCode: '' }),
  // @ts-expect-error a field is missing
  attempt('entermCheckFinish', { entermcode: '' }),
  // @ts-expect-error the code of the list is missing
  everyRow('enterdPage', { entermcode: '' }),
  // @ts-expect-error such rows say nothing of this
  everyRow('binPage', { locationcode: '' }, { until: ({ itemcode }) => itemcode }),
]
// @ts-expect-error it lists other records
export const list: Listing<InboundTask> = 'outmPage'
// @ts-expect-error it takes other records
export const save: Taking<Box> = 'entermCheckSave'
