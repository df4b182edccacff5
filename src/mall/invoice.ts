import { choose } from '@/components/choose'
import type { InvoiceTitle } from '@/records/procurement'
import { openPage } from '@/runtime/pages'
import { invoiceKinds } from './invoiceRows'

const none = '不开发票'
type Named = Partial<Pick<InvoiceTitle, 'name' | 'taxPayerIdentifier' | 'types'>>
/** The name of an invoice title. Firms may have none, but always a tax number. */
export const invoiceText = (title?: Named) =>
  title ? title.name || title.taxPayerIdentifier || invoiceKinds[title.types ?? 0] : none

/** Lets the user choose an invoice title. Calls `onChosen` with it, or with undefined for no invoice. */
export async function chooseInvoice(hasOne: boolean, onChosen: (title?: InvoiceTitle) => unknown) {
  if (hasOne) {
    const chosen = await choose({ title: '发票', from: ['选择其他抬头', none], text: (one) => one, acts: true })
    if (!chosen) return
    if (chosen === none) return void onChosen()
  }
  openPage('pages/goods/invoice', { type: 1 }, { backData: ({ selectedList }) => onChosen(selectedList) })
}
