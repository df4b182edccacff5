import { storage } from '@/runtime/storage'
import { useStore } from '@/store'

const seesEverybody = () =>
  String(storage.get('userItem')?.usertype) === '0' || String(storage.get('userOtherRoleDTO')?.inquireDocument) === '1'

/** The one whose sales the user may see; nothing for everybody's. */
export const onlySalesman = () => (seesEverybody() ? undefined : useStore().UserInfo.username)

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
