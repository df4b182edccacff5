import type { Fact } from '@/components/Facts.vue'
import type { Field } from '@/components/form/rows'

/** What a record is about, by its function code. Nothing is said of a code that isn't known. */
export const businessFact = <R extends { functionCode?: string }>(
  kinds: Record<string, string | undefined>,
): Fact<R> => ({
  label: '业务类型',
  field: 'functionCode' as Field<R>,
  fits: ({ functionCode = '' }) => functionCode in kinds,
  shows: ({ functionCode = '' }) => kinds[functionCode] ?? '',
})
