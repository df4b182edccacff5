import { inShop } from '@/api'
import { everyRow } from '@/api/everyRow'
import { isSameCode } from '@/common/text'
import { choose } from '@/components/choose'
import type { Bill } from '@/records/bills'
import type { CloudCustomer } from '@/records/cloud'

/** The customers who have stock in the cloud, with their warehouses. */
const customersOf = (shop?: string) => everyRow('customermPageCloud', inShop(shop))

/** Lets the user choose a customer. The one of the bill and its warehouse is marked. */
export const chooseCloudCustomer = (bill: Bill, warehouse?: string) =>
  choose({
    title: '选择客户',
    from: () => customersOf(bill.comno),
    text: ({ customecomnoname, location }) => `${customecomnoname}--${location}`,
    current: (customer) => isFor(customer, bill, warehouse),
  })
/** Lets the user choose a warehouse. If customers share one, its entries also have their names. */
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
/** True when the bill is for this customer and warehouse. Needs both: customers may share one, or have two. */
export const isFor = (customer: CloudCustomer, { customercode }: Bill, warehouse?: string) =>
  isSameCode(customercode, customer.customercode) && isSameCode(warehouse, customer.locationcode)

/** The fields that a count has of its customer. Other bills also have his name. */
export const customerCodes = ({ customecomno, customercid, customercode }: CloudCustomer) => ({
  customecomno,
  customercid,
  customercode,
})
export const customerFields = (customer: CloudCustomer) => ({
  ...customerCodes(customer),
  customername: customer.customername ?? customer.customecomnoname,
})
/** The name of the customer's shop, for new bills. Stored ones show `customername`. */
export const customerName = ({ pmovestockcode, customecomnoname }: Bill) =>
  pmovestockcode ? undefined : customecomnoname
