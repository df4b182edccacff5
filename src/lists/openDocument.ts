import type { RoutePath } from '@/routes'
import { mayReach, openPage } from '@/runtime/pages'

/**
 * For each function code the page of the document, the field of its number, and the code by which the page asks for it, if
 * it has to. Whoever builds another kind adds its line.
 */
const documents: Record<string, [path: RoutePath, number: string, code?: string] | undefined> = {
  A0108: ['pages/capacity/otheRexpend/details/details', 'payoutcode'],
  A0109: ['pages/capacity/otherIncome/details/details', 'payoutcode'],
  P0201: ['pages/storage/checkStorage/checkStorage', 'pincode', 'P0201'],
  P0205: ['pages/storage/checkStorage/checkStorage1', 'pincode', 'P0201'],
  P0301: ['pages/capacity/return/close/close', 'pincode', 'P0301'],
  P0401: ['pages/outbound/checkStorage/checkStorage', 'poutcode', 'P0401'],
  P0405: ['pages/outbound/checkStorage/checkStorage1', 'poutcode', 'P0405'],
  P0501: ['pages/capacity/outReturn/close/close', 'poutcode', 'P0501'],
  P0604: ['pages/capacity/profit/details/details', 'pcostlosscode'],
  P0605: ['pages/capacity/adjustPrice/details/details', 'ppriceadjustcode'],
  P0608: ['pages/capacity/moveInventory/moveInventory', 'pmovestockcode'],
  P0614: ['pages/capacity/checkInventory/details/details', 'pstockcheckcode'],
}

/** What lists of money, stock and sums say of the document behind a row. */
interface DocumentRow {
  functioncode?: string
  billcode?: string
  comno?: string
}

const pageOf = ({ functioncode = '', billcode }: DocumentRow) => (billcode ? documents[functioncode] : undefined)

/** Whether there is a page for it that the user gets to. */
export function hasDocument(row: DocumentRow) {
  const [path] = pageOf(row) ?? []
  return path !== undefined && mayReach(path)
}

/** Opens the document behind a row. Rows that no page can show do nothing. */
export function openDocument(row: DocumentRow) {
  const [path, number, functioncode] = pageOf(row) ?? []
  if (!path || !number) return
  const named = { [number]: row.billcode, comno: row.comno }
  openPage<RoutePath>(path, number === 'payoutcode' ? named : { e: { ...named, functioncode } })
}
