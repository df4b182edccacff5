import { inShop } from '@/api'
import { everyRow } from '@/api/everyRow'
import { isSameCode } from '@/common/text'
import { choose } from '@/components/choose'
import type { Bill } from '@/records/bills'
import type { CloudCustomer } from '@/records/cloud'

/** Whose stock it is that lies in the cloud, and where. */
const customersOf = (shop?: string) => everyRow('customermPageCloud', inShop(shop))

/** Who is on the bill, with the warehouse that it names, is marked. */
export const chooseCloudCustomer = (bill: Bill, warehouse?: string) =>
  choose({
    title: '选择客户',
    from: () => customersOf(bill.comno),
    text: ({ customecomnoname, location }) => `${customecomnoname}--${location}`,
    current: (customer) => isFor(customer, bill, warehouse),
  })
/** Two customers may share a warehouse: there it says whose goods are meant. */
export function chooseCloudWarehouse(bill: Bill) {
  let known: CloudCustomer[] | undefined
  return choose({
    title: '选择仓库',
    async from() {
      known = await customersOf(bill.comno)
      return known
    },
    text({ location, locationcode, customecomnoname }) {
      const [, another] = known?.filter((one) => isSameCode(one.locationcode, locationcode)) ?? []
      return another ? `${location}（${customecomnoname}）` : location
    },
    current: (customer) => isFor(customer, bill, bill.locationcode),
  })
}
/** Whether a bill is for him and this warehouse already: others may share it, and he may have two. */
export const isFor = (customer: CloudCustomer, { customercode }: Bill, warehouse?: string) =>
  isSameCode(customercode, customer.customercode) && isSameCode(warehouse, customer.locationcode)

/** What a bill says of him; a count has no more than his codes. */
export const customerCodes = ({ customecomno, customercid, customercode }: CloudCustomer) => ({
  customecomno,
  customercid,
  customercode,
})
export const customerFields = (customer: CloudCustomer) => ({
  ...customerCodes(customer),
  customername: customer.customername ?? customer.customecomnoname,
})
/** A new bill names his shop, and a stored one himself. */
export const customerName = ({ pmovestockcode, customecomnoname }: Bill) =>
  pmovestockcode ? undefined : customecomnoname
