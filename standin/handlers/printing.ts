import { type Handlers, refuse } from '../call.ts'
import { known } from '../engine.ts'
import { everyDocument } from '../everyDocument.ts'
import type { Params } from '../rows.ts'
import { num } from '../trade.ts'

/** What is sold has prices of its own on paper. */
const paperPrice = ({ falseprice, price, incost }: Params, { suppliercode }: Params) =>
  num(suppliercode ? incost : (falseprice ?? price))

export const handlers: Handlers = {
  /** Any document, by its number, laid out for a receipt. */
  outmGetVoByFPPrint({ poutcode, functioncode }, { world }) {
    const [document, bill] =
      everyDocument
        .filter(({ code }) => code === functioncode)
        .map((one) => [one, known(one, { [one.number[0]]: poutcode }, world)] as const)
        .find(([, found]) => found) ?? []
    if (!document || !bill) return refuse('单据不存在')
    const shop = world.shops.find(({ comno }) => comno === bill.comno)
    const lines: Params[] = bill[document.lines]
    const second = lines.map((line) => {
      const qty = num(line.qty)
      const falseprice = paperPrice(line, bill)
      const { itemcode, itemname } = line
      return { itemcode, itemname, qty, falseprice, outfalsepriceamount: Number((falseprice * qty).toFixed(2)) }
    })
    const total = second.reduce((sum, { outfalsepriceamount }) => sum + outfalsepriceamount, 0)
    return {
      title: shop?.companyName,
      name: document.name,
      customername: bill.customername ?? bill.suppliername,
      poutcode,
      docdate: bill.docdate,
      second,
      totalqty: second.reduce((sum, { qty }) => sum + qty, 0),
      totalsumfalseamount: total,
      receivablefalseamount: total - num(bill.discountamount),
      operatorname: bill.operatorname,
      remark: bill.remarks,
      contactTelephone: shop?.contactMobile,
      address: shop && `${shop.city}${shop.area}${shop.address}`,
    }
  },
}
