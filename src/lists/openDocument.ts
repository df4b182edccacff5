import { documents } from '@/common/documents'
import type { RoutePath } from '@/routes'
import { mayReach, openPage } from '@/runtime/pages'

/** What lists of money, stock and sums say of the document behind a row. */
interface DocumentRow {
  functioncode?: string
  billcode?: string
  comno?: string
}

const kindOf = ({ functioncode = '', billcode }: DocumentRow) => (billcode && documents[functioncode]) || undefined

/** Whether there is a page for it that the user gets to. */
export function hasDocument(row: DocumentRow) {
  const { page } = kindOf(row) ?? {}
  return page !== undefined && mayReach(page)
}

/** Opens the document behind a row. Rows that no page can show do nothing. */
export function openDocument(row: DocumentRow) {
  const { page, number } = kindOf(row) ?? {}
  if (!page || !number) return
  const named = { [number]: row.billcode, comno: row.comno }
  openPage<RoutePath>(page, number === 'payoutcode' ? named : { e: named })
}
