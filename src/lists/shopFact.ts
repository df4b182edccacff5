import type { Fact } from '@/components/Facts.vue'
import { useStore } from '@/store'

/** The shop that a record belongs to, by its name. Shops that the user doesn't work in have only their number. */
export const shopFact: Fact<{ comno?: string | number }> = {
  label: '门店',
  field: 'comno',
  shows: ({ comno }) =>
    useStore().ShopList.find((shop) => String(shop.comno) === String(comno))?.name ?? String(comno ?? ''),
}
