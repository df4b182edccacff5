import { flushPromises, mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import SharedBill from '@/bills/SharedBill.vue'

const config = { title: '', key: { token: 't1' }, head: [], totals: [], lines: 'outdList' as const }
const line = { itemname: '机油', falseprice: 5, qty: 24, unittotalqty: 2, mateqty: 12, unit: '箱' }

it.each([
  ['单价：5.00 * 24（2箱）', { code: 0, data: { outdList: [line] } }],
  // One piece was missing.
  ['* 23（每箱12件）', { code: 0, data: { outdList: [{ ...line, qty: 23, unittotalqty: 1.916667 }] } }],
  ['分享链接已失效', { code: -13, msg: '分享链接已失效' }],
  ['点击重试', { code: 500, msg: '系统繁忙' }],
  ['点击重试', undefined],
])('whoever opens a shared bill reads "%s" after %j', async (text, reply) => {
  vi.stubGlobal('fetch', async () => (reply ? new Response(JSON.stringify(reply)) : Promise.reject(new TypeError())))
  const priceOf = () => ({ price: line.falseprice, amount: 120 })
  const page = mount(SharedBill, {
    props: { config: { ...config, priceOf } },
    global: { stubs: { 'k-navigation': true } },
  })
  await vi.waitFor(async () => {
    await flushPromises()
    expect(page.text()).toContain(text)
  })
  vi.unstubAllGlobals()
})
