import { openPage } from '@/runtime/pages'

/** How a document is opened by its number, for each function code. Whoever builds another kind adds its line. */
const documents: Record<string, ((number: string) => unknown) | undefined> = {
  A0108: (payoutcode) => openPage('pages/capacity/otheRexpend/details/details', { payoutcode }),
  A0109: (payoutcode) => openPage('pages/capacity/otherIncome/details/details', { payoutcode }),
  P0201: (pincode) => openPage('pages/storage/checkStorage/checkStorage', { e: { functioncode: 'P0201', pincode } }),
  P0205: (pincode) => openPage('pages/storage/checkStorage/checkStorage1', { e: { functioncode: 'P0201', pincode } }),
  P0301: (pincode) => openPage('pages/capacity/return/close/close', { e: { functioncode: 'P0301', pincode } }),
  P0401: (poutcode) => openPage('pages/outbound/checkStorage/checkStorage', { e: { functioncode: 'P0401', poutcode } }),
  P0405: (poutcode) =>
    openPage('pages/outbound/checkStorage/checkStorage1', { e: { functioncode: 'P0405', poutcode } }),
  P0501: (poutcode) => openPage('pages/capacity/outReturn/close/close', { e: { functioncode: 'P0501', poutcode } }),
  P0604: (pcostlosscode) => openPage('pages/capacity/profit/details/details', { e: { pcostlosscode } }),
  P0605: (ppriceadjustcode) => openPage('pages/capacity/adjustPrice/details/details', { e: { ppriceadjustcode } }),
  P0608: (pmovestockcode) => openPage('pages/capacity/moveInventory/moveInventory', { e: { pmovestockcode } }),
  P0614: (pstockcheckcode) => openPage('pages/capacity/checkInventory/details/details', { e: { pstockcheckcode } }),
}

/** What lists of money, stock and sums say of the document behind a row. */
interface DocumentRow {
  functioncode?: string
  billcode?: string
}

export const hasDocument = ({ functioncode = '', billcode }: DocumentRow) =>
  Boolean(billcode && documents[functioncode])

/** Opens the document behind a row. Rows that no page can show do nothing. */
export const openDocument = ({ functioncode = '', billcode }: DocumentRow) =>
  billcode && documents[functioncode]?.(billcode)
