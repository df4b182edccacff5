import type { Params } from '../rows.ts'
import { dice } from './dice.ts'
import { type Place, type StockRow, stockRow } from './goods.ts'

/** A customer who is a shop of the system, too, and the warehouse that keeps his stock. */
export interface CloudPlace extends Place {
  customercode: string
  customecomno: string
  customercid: number
}
export const cloudPlaces: CloudPlace[] = [
  ['001', 'K00001', '云仓一号', 'Y01'],
  ['001', 'K00002', '云仓二号', 'Y02'],
  ['002', 'K00004', '云仓三号', 'Y03'],
].map(([comno = '', customercode = '', location = '', locationcode = ''], place) => ({
  ...{ comno, customercode, location, locationcode },
  customecomno: `80${place + 1}`,
  customercid: 9101 + place,
}))
export const cloudAt = (locationcode: unknown) => cloudPlaces.find((place) => place.locationcode === locationcode)

/** What lies there at first: of some goods a few. */
export function newCloudStock(items: Params[], bins: (locationcode: string) => { bin: string }[]): StockRow[] {
  const { roll, of } = dice(61)
  return cloudPlaces.flatMap((place, at) =>
    items
      .filter((_item, row) => row % 16 === at)
      .map((item, row) => ({
        ...stockRow(item, place, 900_001 + at * 1000 + row, of(bins(place.locationcode)).bin, 2 + roll(30)),
        iscloud: 1,
      })),
  )
}

/** The customer as bills of the cloud warehouse name him. */
export const cloudCustomer = ({ comno: _comno, ...place }: CloudPlace, customers: Params[]) => ({
  ...place,
  customername: customers.find(({ customercode }) => customercode === place.customercode)?.customername,
})
