import { computed } from 'vue'
import { is } from '@/common/text'
import type { Field } from '@/components/form/rows'
import { type Book, readBook } from '@/lists/book'
import { askPage, useChosen } from '@/runtime/pages'
import type { Delivery } from './addressBook'

type AddressPage = 'pages/goods/address' | 'pages/mallMenu/address'

/** The delivery address of an order: the usual one, until the user chooses another. */
export function useDelivery<A extends Delivery>(book: Book<A>, usual: Field<A>, page: AddressPage) {
  const address = useChosen<A | undefined>('address', undefined)
  const isUsual = (one?: A) => is(one?.[usual], 1)
  return {
    address,
    isUsual: computed(() => isUsual(address.value)),
    async choose() {
      address.value = (await askPage<AddressPage>(page, { type: 1 })).selectedList as unknown as A
    },
    /** Reads the address again: it may have been changed or deleted. With `stays` a deleted one is kept, for offers. */
    async read({ stays = false } = {}) {
      const known = await readBook<A>(book)
      if (!known) return
      address.value =
        known.find(({ id }) => String(id) === String(address.value?.id)) ??
        (stays ? address.value : undefined) ??
        known.find(isUsual) ??
        known[0]
    },
  }
}
