import { roleAllows } from '@/common/role'
import { useStore } from '@/store'

/** The one whose sales the user may see; nothing for everybody's. */
export const onlySalesman = () => (roleAllows('inquireDocument') ? undefined : useStore().UserInfo.username)

/** What every question about sales says of it. */
export function salesScope() {
  const salesmanname = onlySalesman()
  return salesmanname === undefined ? {} : { salesmanname, salesleader: salesmanname }
}

/** All shops that the user may work in. */
export const ownShops = () =>
  useStore()
    .ShopList.map(({ comno }) => comno)
    .join()
