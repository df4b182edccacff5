import { seesCosts } from './role'
import { $sys } from './sys'

/** Who may see the prices of goods. It holds wherever they stand: in the stock, in pickers and on bills. */
const rights: Partial<Record<string, string>> = {
  price: 'sys:7828',
  transferprice: 'sys:7829',
  tradeprice: 'sys:5140',
  prefprice1: 'sys:7850',
  prefprice2: 'sys:7851',
}
export function seesPrice(field: string) {
  const right = rights[field]
  return field.includes('cost') ? seesCosts() : !right || $sys(right)
}
