import type { Bill } from '@/records/bills'
import { deliveryOn, deliveryTo, quotationDelivery, salesDelivery } from './delivery'
import { namesOnPaper } from './soldGoods'

/** Makes a sale of a quotation. By its number the backend marks the quotation as sold when the sale is saved. */
export const saleOf = (offer: Bill): Bill => ({
  pquotationcode: offer.pquotationcode,
  comno: offer.comno,
  customercode: offer.customercode,
  customername: offer.customername,
  acctype: offer.acctype,
  invoicetype: offer.invoicetype,
  taxrate: offer.taxrate,
  partssalesprice: offer.partssalesprice,
  memberId: offer.memberId,
  salesmanname: offer.salesmanname,
  salesmancode: offer.salesmancode,
  remarks: offer.remarks,
  imagesList: offer.imagesList,
  ...deliveryTo(salesDelivery, deliveryOn(quotationDelivery, offer)),
  outdList: offer.detailList?.map((line) => ({
    ...line,
    ...namesOnPaper(line),
    id: '',
    outpriceamount: line.amount,
  })),
})
