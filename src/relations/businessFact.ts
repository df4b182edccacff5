import type { Fact } from '@/components/Facts.vue'
import type { Field } from '@/components/form/rows'

/** A fact with the kind of business of a record, by its function code. Hidden for unknown codes. */
export const businessFact = <R extends { functionCode?: string }>(
  kinds: Record<string, string | undefined>,
): Fact<R> => ({
  label: '业务类型',
  field: 'functionCode' as Field<R>,
  fits: ({ functionCode = '' }) => functionCode in kinds,
  shows: ({ functionCode = '' }) => kinds[functionCode] ?? '',
})
