import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { installComponents } from '@/components/install'
import { Page, pageKey, stack } from '@/runtime/pages'
import CartPage from '@/shop/CartPage.vue'

interface Line {
  id: number
  qty: number
}
let stored: Line[]
/** A look at the cart waits for this. */
let reading = Promise.resolve()
const order = vi.fn()
beforeEach(() => {
  stored = [{ id: 1, qty: 1 }]
  reading = Promise.resolve()
  order.mockReset()
})

async function open() {
  const page = new Page('pages/goods/cart', {})
  stack.push(new Page('pages/index/index', {}), page)
  const config = {
    async load() {
      await reading
      return stored.map((line) => ({ ...line }))
    },
    seller: () => '华岭',
    about: () => ({ name: '机油', price: 10, tags: [] }),
    qty: ({ qty }: Line) => qty,
    bounds: () => ({ least: 1, most: 99, whole: true as const, few: '' }),
    update: async ({ id }: Line, qty: number) => Object.assign(stored.find((one) => one.id === id)!, { qty }),
    remove: async () => true,
    order,
  }
  const cart = mount(CartPage<Line>, {
    props: { config },
    attachTo: document.body,
    global: { provide: { [pageKey as symbol]: page }, plugins: [installComponents] },
  })
  await flushPromises()
  return { cart, field: () => cart.get<HTMLInputElement>('[aria-label=数量]') }
}

test('what is typed while the checkout is on its way is ordered', async () => {
  const { cart, field } = await open()
  await cart.get('[role=checkbox]').trigger('click')
  let answer = () => {}
  reading = new Promise((resolve) => {
    answer = resolve
  })
  await cart.get('.foot .van-button').trigger('click')
  field().element.focus()
  field().element.value = '7'
  await field().trigger('input')
  field().element.onblur = () => field().trigger('change')
  answer()
  await flushPromises()
  expect(order.mock.calls).toMatchObject([[[{ line: { id: 1 }, qty: 7 }]]])
})

test('nobody counts on from a figure that another phone has changed', async () => {
  const { cart, field } = await open()
  stored = [{ id: 1, qty: 10 }]
  await cart.get('[aria-label=增加]').trigger('click')
  await flushPromises()
  expect([stored[0]?.qty, field().element.value]).toEqual([10, '10'])
})
