import type { RoutePath } from '@/routes'
import { mayReach, openPage } from '@/runtime/pages'

/** The page of a document, and what it is opened with, for each function code. Whoever builds another kind adds its line. */
const documents: Record<string, [path: RoutePath, query: (number: string) => object] | undefined> = {
  A0108: ['pages/capacity/otheRexpend/details/details', (payoutcode) => ({ payoutcode })],
  A0109: ['pages/capacity/otherIncome/details/details', (payoutcode) => ({ payoutcode })],
  P0201: ['pages/storage/checkStorage/checkStorage', (pincode) => ({ e: { functioncode: 'P0201', pincode } })],
  P0205: ['pages/storage/checkStorage/checkStorage1', (pincode) => ({ e: { functioncode: 'P0201', pincode } })],
  P0301: ['pages/capacity/return/close/close', (pincode) => ({ e: { functioncode: 'P0301', pincode } })],
  P0401: ['pages/outbound/checkStorage/checkStorage', (poutcode) => ({ e: { functioncode: 'P0401', poutcode } })],
  P0405: ['pages/outbound/checkStorage/checkStorage1', (poutcode) => ({ e: { functioncode: 'P0405', poutcode } })],
  P0501: ['pages/capacity/outReturn/close/close', (poutcode) => ({ e: { functioncode: 'P0501', poutcode } })],
  P0604: ['pages/capacity/profit/details/details', (pcostlosscode) => ({ e: { pcostlosscode } })],
  P0605: ['pages/capacity/adjustPrice/details/details', (ppriceadjustcode) => ({ e: { ppriceadjustcode } })],
  P0608: ['pages/capacity/moveInventory/moveInventory', (pmovestockcode) => ({ e: { pmovestockcode } })],
  P0614: ['pages/capacity/checkInventory/details/details', (pstockcheckcode) => ({ e: { pstockcheckcode } })],
}

/** What lists of money, stock and sums say of the document behind a row. */
interface DocumentRow {
  functioncode?: string
  billcode?: string
}

const pageOf = ({ functioncode = '', billcode }: DocumentRow) => (billcode ? documents[functioncode] : undefined)

/** Whether there is a page for it that the user gets to. */
export function hasDocument(row: DocumentRow) {
  const [path] = pageOf(row) ?? []
  return path !== undefined && mayReach(path)
}

/** Opens the document behind a row. Rows that no page can show do nothing. */
export function openDocument(row: DocumentRow) {
  const [path, queryOf] = pageOf(row) ?? []
  if (path && queryOf && row.billcode) openPage<RoutePath>(path, queryOf(row.billcode))
}
