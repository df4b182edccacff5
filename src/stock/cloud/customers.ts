import { inShop } from '@/api'
import { everyRow } from '@/api/everyRow'
import { isSameCode } from '@/common/text'
import { choose } from '@/components/choose'
import type { Bill } from '@/records/bills'
import type { CloudCustomer } from '@/records/cloud'

/** Whose stock it is that lies in the cloud, and where. */
const customersOf = (shop?: string) => everyRow<CloudCustomer>('customermPageCloud', inShop(shop))

export const chooseCloudCustomer = (shop: string | undefined, current?: string) =>
  choose({
    title: '选择客户',
    from: () => customersOf(shop),
    text: ({ customecomnoname, location }) => `${customecomnoname}--${location}`,
    current,
  })
/** Two customers may share a warehouse: there it says whose goods are meant. */
export function chooseCloudWarehouse(shop: string | undefined, current?: string) {
  let known: CloudCustomer[] | undefined
  return choose({
    title: '选择仓库',
    async from() {
      known = await customersOf(shop)
      return known
    },
    text({ location, locationcode, customecomnoname }) {
      const [, another] = known?.filter((one) => isSameCode(one.locationcode, locationcode)) ?? []
      return another ? `${location}（${customecomnoname}）` : location
    },
    current,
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
