import { flushPromises, mount } from '@vue/test-utils'
import { afterAll, afterEach, beforeEach, expect, it, vi } from 'vitest'
import { createApp, defineComponent, h } from 'vue'
import Handlebtn from '@/components/handlebtn.vue'
import Inquire from '@/components/inquire.vue'
import { installComponents } from '@/components/install'
import Navigation from '@/components/navigation.vue'
import { useLeaveGuard } from '@/components/useLeaveGuard'
import { setAppContext } from '@/runtime/overlay'
import { openPage, Page, pageKey, relaunch, setPageLoaders, stack, topPage } from '@/runtime/pages'

const home = 'pages/index/index'
const list = 'pages/outbound/list/list'
const bill = 'pages/outbound/index/index'

/** Taps are a second apart. */
let now = 1e9
beforeEach(() => {
  vi.spyOn(performance, 'now').mockImplementation(() => {
    now += 1000
    return now
  })
  const load = async () => ({ default: {} })
  setPageLoaders({ [home]: load, [list]: load, [bill]: load })
  relaunch(home)
  openPage(list)
  openPage(bill)
})
afterEach(() => vi.restoreAllMocks())
afterAll(() => setPageLoaders({}))
const paths = () => stack.map(({ path }) => path)

function openBar(props = {}, isChanged = false) {
  const page = defineComponent(() => {
    useLeaveGuard(() => isChanged)
    return () => h(Navigation, props)
  })
  return mount(page, {
    global: { provide: { [pageKey as symbol]: topPage.value }, plugins: [installComponents] },
  }).findComponent(Navigation)
}
const answer = async (button: 'confirm' | 'cancel') => {
  await vi.waitFor(() => {
    const dialog = document.querySelector<HTMLElement>('.van-dialog')
    expect(dialog?.style.display).toBe('')
    dialog?.querySelector<HTMLElement>(`.van-dialog__${button}`)?.click()
  })
  await vi.waitFor(() => expect(document.querySelector<HTMLElement>('.van-dialog')?.style.display).toBe('none'))
}

it.each([
  [{}, [home, list]],
  [{ deltaUrl: '2' }, [home]],
  [{ backShow: true, visibleShow: true }, [home, list, bill]],
])('the arrow of a title bar with %o leaves %j', async (props, left) => {
  const bar = openBar(props)
  await bar.find('[aria-label=返回]').trigger('click')
  expect(paths()).toEqual(left)
  expect(Boolean(bar.emitted('backOnShow'))).toBe(left.length === 3)
})

it('the page that the arrow goes back to learns that something has changed, where the title bar says so', async () => {
  const below = stack[0]!
  await openBar({ updateType: true, deltaUrl: 2 }).find('[aria-label=返回]').trigger('click')
  expect([paths(), below.updateType.value]).toEqual([[home], true])
})

it.each([
  ['返回', { deltaUrl: 2 }],
  ['首页', {}],
])('%s asks before typed work is lost, and then goes where the user wanted', async (way, props) => {
  const bar = openBar(props, true)
  await bar.find(`[aria-label=${way}]`).trigger('click')
  await answer('confirm')
  expect(paths()).toEqual([home, list, bill])
  await bar.find(`[aria-label=${way}]`).trigger('click')
  await answer('cancel')
  expect(paths()).toEqual([home])
})

it('a button bar does one thing at a time, and is free again when that failed', async () => {
  let fail = () => {}
  const save = vi.fn(() => new Promise<void>((_done, reject) => (fail = () => reject(new Error('offline')))))
  const draft = vi.fn()
  const errors = vi.fn()
  const bar = mount(Handlebtn, {
    props: { onOnRight: save, onOnLeft: draft },
    global: { config: { errorHandler: errors } },
  })
  const [left, right] = bar.findAll('button')
  await right!.trigger('click')
  await right!.trigger('click')
  await left!.trigger('click')
  expect([save.mock.calls.length, draft.mock.calls.length]).toEqual([1, 0])
  fail()
  await flushPromises()
  expect(errors).toHaveBeenCalledOnce()
  await left!.trigger('click')
  expect(draft).toHaveBeenCalledOnce()
})

it('a scanned code fills the search field and is looked for, once for two taps', async () => {
  setAppContext(createApp({})._context)
  const page = new Page('pages/search/search', {})
  const search = mount(Inquire, { global: { provide: { [pageKey as symbol]: page }, plugins: [installComponents] } })
  const icon = search.find('[aria-label=扫码]')
  icon.trigger('click')
  icon.trigger('click')
  const field = await vi.waitFor(() => {
    const fields = document.querySelectorAll<HTMLInputElement>('.van-popup input')
    expect(fields).toHaveLength(1)
    return fields[0]!
  }, 5000)
  field.value = '6901234567892'
  field.dispatchEvent(new Event('input'))
  field.form?.dispatchEvent(new Event('submit', { cancelable: true }))
  await flushPromises()
  expect(search.emitted('onInquireVin')).toEqual([['6901234567892']])
  expect(search.find('input').element.value).toBe('6901234567892')
  await search.trigger('submit')
  expect(search.emitted('onInquire')).toEqual([['6901234567892']])
})

it('a field that is emptied after a search asks anew; one that was only typed in asks nothing', async () => {
  const search = mount(Inquire, {
    global: { provide: { [pageKey as symbol]: topPage.value }, plugins: [installComponents] },
  })
  const field = search.find('input')
  const clear = () => search.find('[aria-label=清空]').trigger('click')
  await field.setValue('刹车')
  await clear()
  expect(search.emitted('onInquire')).toBeUndefined()
  await field.setValue('刹车')
  await search.trigger('submit')
  await field.setValue('刹车片')
  await clear()
  expect(search.emitted('onInquire')).toEqual([['刹车'], ['', true]])
})

it('a tap selects what was searched, and not a word that is still typed', async () => {
  const search = mount(Inquire, {
    global: { provide: { [pageKey as symbol]: topPage.value }, plugins: [installComponents] },
  })
  const field = search.find('input')
  const { element } = field
  const selected = () => element.value.slice(element.selectionStart!, element.selectionEnd!)
  await field.setValue('刹车片')
  await search.trigger('submit')
  await field.trigger('focus')
  expect(selected()).toBe('刹车片')
  await field.setValue('冷冻')
  await field.trigger('focus')
  expect(selected()).toBe('')
})
