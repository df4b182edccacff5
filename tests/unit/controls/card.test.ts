import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import Card from '@/components/card.vue'

/** A canvas that only remembers what was written on it. */
let texts: string[] = []
beforeEach(() => {
  texts = []
  const pen = new Proxy({} as CanvasRenderingContext2D, {
    get: (_pen, tool) => {
      if (tool === 'fillText') return (text: string) => texts.push(text)
      return () => ({ width: 0 })
    },
    set: () => true,
  })
  vi.spyOn(HTMLCanvasElement.prototype, 'getContext').mockReturnValue(pen as never)
  vi.spyOn(HTMLCanvasElement.prototype, 'toDataURL').mockReturnValue('data:image/png,poster')
})
afterEach(() => vi.restoreAllMocks())

it.each([
  [undefined, 0, ['微信扫二维码向我付钱', '¥0.00', '谢谢']],
  ['支付宝', undefined, ['支付宝扫二维码向我付钱', '谢谢']],
])('a poster for %s with the amount %s', async (color, amount, written) => {
  const card = mount(Card, { props: { color } })
  expect(await card.vm.drawCanvas(amount, '谢谢', 'pay')).toBe(true)
  expect(texts).toEqual(written)
  expect(card.emitted('chengKe')).toEqual([['data:image/png,poster']])
})

it('nobody waits for a poster whose code can not be had', async () => {
  vi.spyOn(globalThis, 'fetch').mockResolvedValue(new Response('', { status: 404 }))
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const card = mount(Card)
  expect(await card.vm.drawCanvas(5, '', 'https://example.com/payee.png', false)).toBe(false)
  expect(card.emitted('chengKe')).toBeUndefined()
})
