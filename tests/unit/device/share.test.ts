import { afterEach, expect, test, vi } from 'vitest'
import { shareLink } from '@/runtime/device/share'

const link = { url: 'https://a.example/x', title: '出库单', summary: '客户：林云' }
const clipboard = { writeText: vi.fn(async () => {}) }
afterEach(() => {
  Reflect.deleteProperty(navigator, 'share')
  Reflect.deleteProperty(navigator, 'clipboard')
  clipboard.writeText.mockClear()
})
const refuse = (name: string) => () => Promise.reject(new DOMException('not now', name))

/** Safari allows neither sharing nor copying once the link had to be fetched. */
test('a link that the phone won’t share by itself is copied with a tap', async () => {
  Object.assign(navigator, { share: refuse('NotAllowedError'), clipboard })
  const shared = shareLink(link)
  const copy = await vi.waitFor(() => {
    const dialog = document.querySelector('.van-dialog')
    expect(dialog?.textContent).toContain(link.url)
    return dialog?.querySelector<HTMLElement>('.van-dialog__confirm')
  })
  expect(clipboard.writeText).not.toHaveBeenCalled()
  copy?.click()
  expect(await shared).toBe(false)
  expect(clipboard.writeText).toHaveBeenCalledWith(expect.stringContaining(link.url))
})

test('who gave up sharing is left in peace', async () => {
  Object.assign(navigator, { share: refuse('AbortError'), clipboard })
  expect(await shareLink(link)).toBe(false)
  expect(clipboard.writeText).not.toHaveBeenCalled()
})
