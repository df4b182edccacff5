import { mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, it, test, vi } from 'vitest'
import { nextTick } from 'vue'
import type { CallName } from '@/api/request'
import { $count } from '@/offered/count'
import { installOffered } from '@/offered/install'
import KButton from '@/offered/KButton.vue'
import KSelect from '@/offered/KSelect.vue'
import { $message } from '@/offered/message'
import More from '@/offered/more.vue'
import { useStore } from '@/offered/store'
import { $T } from '@/offered/tool'
import { useMessengerLogin } from '@/offered/useMessengerLogin'
import { toast } from '@/runtime/feedback'
import { storage } from '@/runtime/storage'

beforeEach(() => setActivePinia(createPinia()))
afterEach(() => {
  vi.useRealTimers()
  storage.reset()
})

const rule = (attributetype: string, consumediscount: number, discounts = '1') => ({
  attributetype,
  consumediscount,
  discounts,
})
test.each([
  ['no card', null, 100, '', 200],
  ['a card without a number', { memberid: '', consumetype: '0', consumediscount: 50 }, 100, '', 200],
  ['one discount on everything', { memberid: 'M', consumetype: '0', consumediscount: 10 }, 100, 10, 180],
  ['the last discount that applies', { consumepartsitems: [rule('制动', 10), rule('其他', 20)] }, 100, 20, 160],
  ['the other way round', { consumepartsitems: [rule('其他', 20), rule('制动', 10)] }, 100, 10, 180],
  ['a class of its own', { consumepartsitems: [rule('轮胎', 30)] }, 100, '', 200],
  ['the member price instead', { consumepartsitems: [rule('制动', 10, '2'), rule('其他', 20)] }, 80, '', 160],
])('what a member pays for parts: %s', (_name, card, price, scale, figure) => {
  const part = { price: 100, refprice3: 80, attribute5: '制动', quantity: 2 }
  const [line] = $count.fittings([part], card && { memberid: 'M', consumetype: '1', ...card })
  expect(line).toMatchObject({ price, priceItem: price, scale, figure, qty: 2, item: { qty: 2 } })
})

test('missing quantities and hours count as one', () => {
  const parts = [{ stockqty: 5 }, { stockqty: 0 }, { stockqty: -3 }, { itemQty: '4' }, {}]
  expect($count.fittings(parts).map(({ qty }) => qty)).toEqual([1, 1, 1, 4, 1])
  const services = [{ workhour: '0.00' }, { workhour: '1.5' }, { workhour: '1.5', quantity: 3 }]
  const lines = $count.project(services.map((service) => ({ ...service, itemsprice: 80, costPrice: 12 })))
  expect(lines.map(({ workTime, figure, costPrice }) => [workTime, figure, costPrice])).toEqual([
    [1, '80.00', '12.00'],
    [1.5, '120.00', '12.00'],
    [3, '240.00', '12.00'],
  ])
})

test('texts in two scripts', () => {
  expect($message('HK')?.chepaihao).toBe('車牌號')
  expect($message('EN')).toBeUndefined()
})

it('pages read the store by name, and see what it says now', async () => {
  const page = mount(
    {
      render: (page: any) =>
        [page.comno, page.primaryColor, page.movableTime, page.globalHeadNavbarHeight.replace(/\d+/, 'N')].join(' '),
    },
    { global: { plugins: [installOffered] } },
  )
  ;(page.vm as any).setShopInfo({ name: '城东店', comno: '001' })
  await nextTick()
  expect(page.text()).toBe('001 rgba(15, 148, 255, 1) 123 Npx')
})

it.each([
  ['下载图片失败', async () => new Response('', { status: 404 })],
  ['图片下载失败，请检查域名配置！', () => Promise.reject(new TypeError('Failed to fetch'))],
])('who shares a picture that can’t be had reads %s', async (text, fetch) => {
  vi.stubGlobal('fetch', fetch)
  await $T.shareImg('https://example.test/gone.png')
  expect(toast).toHaveBeenLastCalledWith(text)
  vi.unstubAllGlobals()
})

it('a button reports one tap in a second, and none while it is busy', async () => {
  vi.useFakeTimers()
  const button = mount(KButton)
  for (const wait of [0, 300, 300, 600]) {
    vi.advanceTimersByTime(wait)
    await button.trigger('click')
  }
  expect(button.emitted('click')).toHaveLength(2)
  await button.setProps({ loading: true })
  vi.advanceTimersByTime(2000)
  await button.trigger('click')
  expect(button.emitted('click')).toHaveLength(2)
})

it('linked wheels answer with a pair for each, and the page narrows them by a keyword', async () => {
  const list = [{ value: 1, label: '制动', children: [{ value: 11, label: '刹车片', extra: 'x' }] }]
  const select = mount(KSelect, { props: { show: true, sousuo: true, supplierListText: '刹', list } })
  expect(select.find('input').element.value).toBe('刹')
  await select.find('input').setValue('刹车')
  await select.find('.van-picker__confirm').trigger('click')
  expect(select.emitted('onSs')).toEqual([['刹车']])
  expect(select.emitted('confirm')).toEqual([
    [
      [
        { value: 1, label: '制动' },
        { value: 11, label: '刹车片', extra: 'x' },
      ],
    ],
  ])
})

it('the sheet of further actions closes once, and hands over the whole entry', async () => {
  const sheet = mount(More, { props: { type: 1 } })
  await sheet.findAll('.entries button')[1]!.trigger('click')
  expect(sheet.emitted('select')).toEqual([[expect.objectContaining({ name: '打印', value: 9 })]])
  await sheet.find('header button').trigger('click')
  expect(sheet.emitted('close')).toEqual([['']])
})

test('the cart on the phone counts, ticks and empties, and is there again after a restart', () => {
  const store = useStore()
  store.setAddShopping({ id: 1, qt: 1 })
  store.setAddShopping({ id: 2, qt: '3' })
  store.setAddShopping({ id: '1', qt: '2' })
  store.setShoppingQt({ index: 0, type: '1' })
  store.setShoppingQt({ index: 1, type: 2 })
  store.setShoppingChecked({ index: 0 })
  const lines = [
    { id: 2, qt: 2, checked: true },
    { id: 1, qt: 4, checked: false },
  ]
  expect(store.addShopping).toEqual(lines)
  setActivePinia(createPinia())
  expect(useStore().addShopping).toEqual(lines)
  useStore().setShoppingDelete()
  useStore().setStay([{ id: '1' }])
  expect(useStore().addShopping).toEqual([])
})

vi.mock('@/runtime/feedback', async (load) => ({ ...(await load<object>()), toast: vi.fn() }))
vi.mock('@/api', async (load) => {
  const { $u, ...others } = await load<typeof import('@/api')>()
  const { getJson } = await import('@/api/samples')
  return { ...others, $u: { ...$u, run: (name: CallName) => getJson(name as never) } }
})
const profile = { encryptedData: 'data', iv: 'iv' }
const messengerOf = (userInfo: () => Promise<typeof profile>) => ({
  loginCode: async () => 'code',
  userInfo,
  mayReadUser: async () => false,
  checkSession: async () => false,
})
it('signs in through the messenger with the phone number, after its user is known', async () => {
  const told: string[] = []
  const login = useMessengerLogin({
    messenger: messengerOf(async () => profile),
    isPop: true,
    emit: (event) => told.push(event),
  })
  await login.getPhoneNumber({ detail: { errMsg: 'getPhoneNumber:ok', ...profile } })
  expect(told).toEqual(['getUserInfoSuccess', 'getPhoneSuccess'])
  expect(useStore().Token).toBeTruthy()
  expect(useStore().Openid).toBe('sample-openid')
  await login.getPhoneNumber({ detail: { errMsg: 'getPhoneNumber:fail', ...profile } })
  expect(toast).toHaveBeenCalledWith('授权失败，请重试！')
  expect(login.btnloading.value).toBe(false)
})
it('asks for the profile only where the messenger tells nothing about its user', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const silent = useMessengerLogin({ messenger: messengerOf(() => Promise.reject(new Error('no'))) })
  await silent.wxLogin()
  expect(silent.authPopShow.value).toBe(true)
  const offline = { ...messengerOf(async () => profile), loginCode: () => Promise.reject(new Error('offline')) }
  const other = useMessengerLogin({ messenger: offline })
  await other.wxLogin()
  expect(other.authPopShow.value).toBe(false)
})
