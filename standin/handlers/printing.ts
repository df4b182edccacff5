import type { Handlers } from '../call.ts'
import { openBill } from '../everyDocument.ts'
import type { Params } from '../rows.ts'
import { cent } from '../seed/dice.ts'
import { num, onPaper } from '../trade.ts'

/** What is sold has prices of its own on paper; only sales have a discount for each line. */
const onReceipt = ({ falseprice, price, incost, ...line }: Params, { suppliercode }: Params): Params => ({
  ...line,
  falseprice: num(suppliercode ? incost : (falseprice ?? price)),
  ...(suppliercode && { discountrate: 0 }),
})

export const handlers: Handlers = {
  /** Any document, by its number, laid out for a receipt. */
  outmGetVoByFPPrint({ poutcode, functioncode, comno }, call) {
    const { document, bill } = openBill(({ code }) => code === functioncode, { number: poutcode, comno }, call)
    const shop = call.world.shops.find(({ comno }) => comno === bill.comno)
    const lines: Params[] = bill[document.lines].map((line: Params) => onReceipt(line, bill))
    const { total, rest } = onPaper('falseprice', lines, bill)
    const second = lines.map(({ itemcode, itemname, qty, falseprice }) => ({
      ...{ itemcode, itemname, qty: num(qty), falseprice },
      outfalsepriceamount: cent(falseprice * num(qty)),
    }))
    return {
      title: shop?.companyName,
      name: document.name,
      customername: bill.customername ?? bill.suppliername,
      poutcode,
      docdate: bill.docdate,
      second,
      totalqty: second.reduce((sum, { qty }) => sum + qty, 0),
      totalsumfalseamount: total,
      receivablefalseamount: rest,
      operatorname: bill.operatorname,
      remark: bill.remarks,
      contactTelephone: shop?.contactMobile,
      address: shop && `${shop.city}${shop.area}${shop.address}`,
    }
  },
}
