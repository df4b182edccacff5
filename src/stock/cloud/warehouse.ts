import type { BillEditorConfig } from '@/bills/BillEditor.vue'
import { notesRow } from '@/bills/headerRows'
import type { BillEditorState } from '@/bills/useBillEditor'
import { pointOut } from '@/components/pointOut'
import type { Bill } from '@/records/bills'
import type { CloudCustomer } from '@/records/cloud'
import { leavesLines, storedRows } from '../headerRows'
import { isAt } from '../line/count'
import { chooseCloudWarehouse, customerFields, isFor } from './customers'

/**
 * The editor of bills about one cloud warehouse, which is chosen first and has all their goods. `named` gives the
 * fields that the bill has of its customer.
 */
export function warehouseConfig(
  { definition, bill, lines }: BillEditorState,
  number: string,
  own: BillEditorConfig,
  named: (customer: CloudCustomer) => Bill = customerFields,
): BillEditorConfig {
  async function choose() {
    const customer = await chooseCloudWarehouse(bill)
    if (!customer || isFor(customer, bill, bill.locationcode)) return
    // The lines can stay when only the customer changes.
    if (!isAt(customer, bill) && !(await leavesLines(lines))) return
    const { location, locationcode } = customer
    Object.assign(bill, named(customer), { location, locationcode })
  }
  return {
    ...own,
    scan: false,
    party: { hint: '请选择仓库', icon: 'shop-o', choose },
    get header() {
      return [...storedRows(definition, number, bill), notesRow]
    },
    goodsQuery() {
      const { location: locationName, locationcode } = bill
      return locationcode ? { locationName, locationcode } : void pointOut('请选择仓库！')
    },
  }
}
