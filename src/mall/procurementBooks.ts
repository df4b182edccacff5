import type { Book } from '@/lists/book'
import type { InvoiceTitle, MallAddress } from '@/records/procurement'
import { addressParts, addressRows } from './addressBook'
import { invoiceKinds, titleKinds } from './invoiceRows'

/** The buyer's addresses and invoice titles at the platform's suppliers. */
export const addresses: Book<MallAddress> = {
  name: '地址',
  list: 'procureUserAddresspage',
  save: 'procureUserAddresssave',
  update: 'procureUserAddressupdate',
  remove: 'procureUserAddressdelete',
  rows: addressRows('isDefault', { label: '门店名称', field: 'alias', hint: '请填写门店名称' }),
  parts: [...addressParts, { label: '门店名称', fields: ['alias'] }, { label: '设为默认', fields: ['isDefault'] }],
  blank: () => ({
    name: '',
    phone: '',
    province: '',
    city: '',
    county: '',
    address: '',
    alias: '',
    isDefault: 1,
  }),
}

export const invoiceTitles: Omit<Book<InvoiceTitle>, 'rows'> = {
  name: '发票抬头',
  list: 'procureUserInvoicepage',
  save: 'procureUserInvoicesave',
  update: 'procureUserInvoiceUpdate',
  remove: 'procureUserInvoicedelete',
  /** A person has no bank and no registered address. */
  sends: (title) =>
    Number(title.taxType)
      ? title
      : {
          ...title,
          taxPayerIdentifier: title.taxPayerIdentifier || title.telephone,
          ...{ address: '', mailbox: '', openAccount: '', openBank: '', phone: '' },
        },
  /** Removes the phone that `sends` has put in place of a tax number, so that it follows when the phone changes. */
  reads: (title) =>
    Number(title.taxType) || title.taxPayerIdentifier !== title.telephone
      ? title
      : { ...title, taxPayerIdentifier: '' },
  parts: [
    {
      label: '发票',
      fields: ['types', 'taxType', 'taxPayerIdentifier', 'address', 'openBank', 'openAccount'],
      shows: ({ types, taxType }) => `${invoiceKinds[types]}--${titleKinds[taxType]}`,
    },
    { label: '发票抬头', fields: ['name'] },
    { label: '收票手机', fields: ['telephone'] },
  ],
  blank: () => ({
    types: 0,
    taxType: 0,
    name: '',
    taxPayerIdentifier: '',
    telephone: '',
    address: '',
    openBank: '',
    openAccount: '',
  }),
}
