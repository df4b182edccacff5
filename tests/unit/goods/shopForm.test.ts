import { flushPromises, mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { $u } from '@/api'
import { installComponents } from '@/components/install'
import ShopForm from '@/pages/user/shopMsg/add/add.vue'
import { Page, pageKey, stack } from '@/runtime/pages'
import { useStore } from '@/store'

const stored = {
  level: 3,
  shopDTO: {
    id: 7,
    comno: '002',
    name: '城西店',
    active: 0,
    labelInfo: '老字号,汽车美容',
    expirationTime: '2030-12-31',
  },
}

test('a shop is saved with all that its form doesn’t show, and has its new name everywhere', async () => {
  let saved: any
  vi.spyOn($u, 'run').mockImplementation(async (name, params) => {
    if (name === 'shopUpdateshop') saved = params
    return { code: 0, msg: '', data: name === 'shopGetshop' ? structuredClone(saved ?? stored) : null } as any
  })
  const store = useStore()
  store.setShopList([{ comno: '002', name: '城西店' }])
  const page = new Page('pages/user/shopMsg/add/add', { code: '7' })
  stack.push(new Page('pages/user/shopMsg/shopMsg', {}), page)
  const form = mount(ShopForm, { global: { provide: { [pageKey as symbol]: page }, plugins: [installComponents] } })
  await flushPromises()
  await form.get('[placeholder=请输入门店名称]').setValue('城西旗舰店')
  await form.findAll('[role=tab]')[1]!.trigger('click')
  const tags = form.findAll('[role=checkbox]')
  await tags[5]!.trigger('click')
  await tags[0]!.trigger('click')
  await form
    .findAll('button')
    .find((button) => button.text() === '保存')!
    .trigger('click')
  await flushPromises()
  expect(saved).toMatchObject({
    ...stored,
    shopDTO: { ...stored.shopDTO, name: '城西旗舰店', labelInfo: '自助洗车,老字号' },
  })
  expect(store.ShopList).toMatchObject([{ name: '城西旗舰店' }])
})
