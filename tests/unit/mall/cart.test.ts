import { flushPromises, mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { installComponents } from '@/components/install'
import CartPage, { type CartConfig } from '@/mall/CartPage.vue'
import { Page, pageKey, stack } from '@/runtime/pages'

test('whoever orders a cart whose price has changed sees the new one first', async () => {
  const line = { id: 1, price: 50 }
  const order = vi.fn()
  const config: CartConfig<typeof line> = {
    load: async () => [{ ...line }],
    seller: () => '远达',
    about: ({ price }) => ({ name: '机油', price, tags: [] }),
    qty: () => 1,
    bounds: () => ({ least: 1, most: 9 }),
    update: async () => true,
    remove: async () => true,
    order,
  }
  const page = new Page('pages/goods/cart', {})
  stack.push(page)
  const provide = { [pageKey as symbol]: page }
  const cart = mount(CartPage<typeof line>, { props: { config }, global: { provide, plugins: [installComponents] } })
  await flushPromises()
  await cart.get('[role=checkbox][aria-label=机油]').trigger('click')
  async function tapOrder() {
    await cart.get('.foot .van-button').trigger('click')
    await flushPromises()
  }
  line.price = 60
  await tapOrder()
  expect(order).not.toHaveBeenCalled()
  expect(cart.get('.foot').text()).toContain('¥60.00')
  await tapOrder()
  expect(order).toHaveBeenCalledWith([{ line, qty: 1 }])
})
