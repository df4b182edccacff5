import type { Bill } from '@/records/bills'
import { useStore } from '@/store'
import type { BillToShare } from './useShareBill'

/** A quotation as its customer gets it. */
export const shareQuotation = ({ pquotationcode = '', customername }: Bill): BillToShare => ({
  billType: 'baojia',
  number: pquotationcode,
  title: `${customername}——报价单`,
  summary: `报价单号:${pquotationcode}`,
  path(token) {
    const content = JSON.stringify({ identification: '', comnoName: useStore().UserInfo.comnoName, token })
    return `/#/pages/H5/baoJ?content=${encodeURIComponent(content)}`
  },
})
