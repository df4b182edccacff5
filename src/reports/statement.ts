import { type ConditionOptions, conditions } from '@/components/filter/conditions'
import { unlessZero } from '@/lists/rowsToFilter'
import type { ListDays } from '@/lists/useRecordList'

/** What lists of stock documents have in common. */

/** Choosing other days ends a filter; days that are chosen there move into the bar. */
export const statementDays = (dates = 'docdate'): ListDays => ({ dates })

export const statementRows = ({ drop = [], ...options }: ConditionOptions = {}) =>
  conditions({ ...options, drop: ['accountdate', ...drop] })
export const statementRules = { approval: unlessZero, type: unlessZero }
