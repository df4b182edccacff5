import { choose } from '@/components/choose'
import type { InvoiceTitle } from '@/records/procurement'
import { openPage } from '@/runtime/pages'
import { invoiceKinds } from './invoiceRows'

const none = '不开发票'
type Named = Partial<Pick<InvoiceTitle, 'name' | 'taxPayerIdentifier' | 'types'>>
/** Firms may have no name, but always a number. */
export const invoiceText = (title?: Named) =>
  title ? title.name || title.taxPayerIdentifier || invoiceKinds[title.types ?? 0] : none

/** Has a title chosen for an invoice; whoever has one can also go without again. */
export async function chooseInvoice(hasOne: boolean, take: (title?: InvoiceTitle) => unknown) {
  if (hasOne) {
    const chosen = await choose({ title: '发票', from: ['选择其他抬头', none], text: (one) => one, acts: true })
    if (!chosen) return
    if (chosen === none) return void take()
  }
  openPage('pages/goods/invoice', { type: 1 }, { backData: ({ selectedList }) => take(selectedList) })
}
