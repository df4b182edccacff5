import { $config } from '@/common/config'
import type { Field } from '@/components/form/rows'

/** The head of cards that have nobody else's name: the number leads, and the firm's own company steps back. */
export const byNumber = <R extends { comno?: string | number }>(headName: string, field: Field<R>) => ({
  headName,
  head: (row: R) => String(row[field] ?? ''),
  under: ({ comno }: R) => $config.mendianOn(comno),
})
