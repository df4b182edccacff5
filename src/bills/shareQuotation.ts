import { sellerOf } from '@/lists/shopFact'
import type { Bill } from '@/records/bills'
import type { BillToShare } from './useShareBill'

/** The link to a quotation, for its customer. */
export const shareQuotation = ({ pquotationcode = '', customername, comno }: Bill): BillToShare => ({
  billType: 'baojia',
  number: pquotationcode,
  comno,
  title: `${customername}——报价单`,
  summary: `报价单号:${pquotationcode}`,
  path(token) {
    const content = JSON.stringify({ identification: '', comnoName: sellerOf({ comno }), token })
    return `/#/pages/H5/baoJ?content=${encodeURIComponent(content)}`
  },
})
