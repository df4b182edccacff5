import type { Fact } from '@/components/Facts.vue'
import { useStore } from '@/store'

interface InShop {
  comno?: string | number
}

/** The shop that a record belongs to. Those that the user doesn't work in have only their number. */
export const shopName = ({ comno }: InShop) =>
  useStore().ShopList.find((shop) => String(shop.comno) === String(comno))?.name ?? String(comno ?? '')

/** Of a bill that goes out to others. One that names no shop is of that in which the user works. */
export const sellerOf = ({ comno }: InShop) => (comno ? shopName({ comno }) : useStore().UserInfo.comnoName)

export const shopFact: Fact<InShop> = { label: '门店', field: 'comno', shows: shopName }
