import { is } from '@/common/text'
import type { Field } from '@/components/form/rows'
import { invoiceText } from '@/mall/invoice'
import type { Enquiry } from '@/records/enquiries'
import type { InvoiceTitle } from '@/records/procurement'

/** Invoice titles are stored by the supplier platform. In the marketplace, their fields have other names. */

const shared = ({ name, taxPayerIdentifier, taxType, address, telephone, openBank, openAccount }: InvoiceTitle) => ({
  ...{ taxPayerName: name, taxPayerIdentifier, taxType: is(taxType, 1) },
  ...{ address, telephone, openBank, openAccount },
})
/** The invoice of an order. */
export const orderInvoice = (title: InvoiceTitle) => ({
  ...shared(title),
  type: title.types,
  updatedAt: title.updatedAt ?? '',
})
/** The invoice fields of an enquiry. `address` is that of the firm. */
export const enquiryInvoice = (title?: InvoiceTitle) =>
  (title
    ? { ...shared(title), invoiceType: title.types, invoiceDate: title.updatedAt ?? '' }
    : {
        ...{ taxPayerName: '', taxPayerIdentifier: '', taxType: true, invoiceType: '', invoiceDate: '' },
        ...{ address: '', telephone: '', openBank: '', openAccount: '' },
      }) satisfies Partial<Enquiry>
export const invoiceFields = Object.keys(enquiryInvoice()) as [Field<Enquiry>, ...Field<Enquiry>[]]

type Invoiced = Pick<Enquiry, 'taxPayerName' | 'taxPayerIdentifier'>
export const hasInvoice = ({ taxPayerName, taxPayerIdentifier }: Invoiced) =>
  Boolean(taxPayerName || taxPayerIdentifier)
export const invoiceOf = (enquiry: Invoiced) =>
  invoiceText(
    hasInvoice(enquiry) ? { name: enquiry.taxPayerName, taxPayerIdentifier: enquiry.taxPayerIdentifier } : undefined,
  )
