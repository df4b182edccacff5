import type { BillDocument } from '@/bills/documents/document'
import type { MoneyDocument } from '@/money/document'

/** Every document there is, found where they are defined. */
const definitions = Object.values(
  import.meta.glob<Record<string, unknown>>(
    ['/src/{bills,stock}/documents/*.ts', '/src/stock/cloud/*.ts', '/src/money/*.ts'],
    {
      eager: true,
    },
  ),
).flatMap((file) => Object.values(file))

export const billDocuments = definitions.filter(
  (one): one is BillDocument => one instanceof Object && 'operations' in one && 'steps' in one,
)
export const moneyDocuments = definitions.filter(
  (one): one is MoneyDocument => one instanceof Object && 'operations' in one && 'check' in one,
)
