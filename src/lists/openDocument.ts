import { documents } from '@/common/documents'
import type { RoutePath } from '@/routes'
import { mayReach, openPage } from '@/runtime/pages'

/** A row in a list of money, stock or sums that names the document behind it. */
interface DocumentRow {
  functioncode?: string
  billcode?: string
  comno?: string
}

const kindOf = ({ functioncode = '', billcode }: DocumentRow) => (billcode && documents[functioncode]) || undefined

/** Whether the user can open the document behind a row. */
export function hasDocument(row: DocumentRow) {
  const { page } = kindOf(row) ?? {}
  return page !== undefined && mayReach(page)
}

/** Opens the document behind a row, if there is a page for it. */
export function openDocument(row: DocumentRow) {
  const { page, number } = kindOf(row) ?? {}
  if (!page || !number) return
  const named = { [number]: row.billcode, comno: row.comno }
  openPage<RoutePath>(page, number === 'payoutcode' ? named : { e: named })
}
