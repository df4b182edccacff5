import { $u, type Paged } from '@/api'
import { choose } from '@/components/choose'
import type { Bill } from '@/records/bills'
import type { CloudCustomer } from '@/records/cloud'

/** Whose stock it is that lies in the cloud, and where. */
const customers = async () =>
  (await $u.run<Paged<CloudCustomer> | null>('customermPageCloud', { current: 1, size: 99 }))?.data?.records

export const chooseCloudCustomer = (current?: string) =>
  choose({
    title: '选择客户',
    from: customers,
    text: ({ customecomnoname, location }) => `${customecomnoname}--${location}`,
    current,
  })
export const chooseCloudWarehouse = (current?: string) =>
  choose({ title: '选择仓库', from: customers, text: ({ location }) => location, current })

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
