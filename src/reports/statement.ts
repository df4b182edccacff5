import { type ConditionOptions, conditions } from '@/components/filter/conditions'
import { unlessZero } from '@/lists/rowsToFilter'
import type { ListDays } from '@/lists/useRecordList'

/** The days of lists of stock documents. Days that are chosen in the filter show in the bar, too. */
export const statementDays = (dates = 'docdate'): ListDays => ({ dates })

export const statementRows = ({ drop = [], ...options }: ConditionOptions = {}) =>
  conditions({ ...options, drop: ['accountdate', ...drop] })
export const statementRules = { approval: unlessZero, type: unlessZero }
