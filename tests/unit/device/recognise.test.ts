import { afterAll, beforeEach, expect, test, vi } from 'vitest'

/** What the plugin answers; nothing stands for a phone package without it. */
let answer: unknown
const openAppSettings = vi.fn()

beforeEach(() => {
  vi.resetModules()
  vi.doMock('@/runtime/device/plugins', () => ({ callPlugin: async () => answer }))
  vi.doMock('@/runtime/device/phone', () => ({ platform: 'android', openAppSettings }))
  vi.doMock('@/runtime/device/typeIn', () => ({ typeIn: async () => 'lsvnv133x22' }))
})
afterAll(() => {
  for (const name of ['plugins', 'phone', 'typeIn']) vi.doUnmock(`@/runtime/device/${name}`)
  vi.resetModules()
})

test.each([
  [1, { vinResult: 'LSV1' }, 'LSV1'],
  ['2', { recogResult: '{"plateNumber":"沪A12345"}' }, '沪A12345'],
  [2, { recogResult: 'no JSON' }, ''],
  [3, { code: 1, data: '{"Vin":"LSV3"}' }, 'LSV3'],
  [4, { code: '1', data: '{"Number":"沪B1"}' }, '沪B1'],
  [3, undefined, 'LSVNV133X22'],
])('kind %s with the answer %j gives %s', async (kind, given, text) => {
  answer = given
  const { useSweepEffect } = await import('@/common/useSweepEffect')
  expect(await useSweepEffect(kind)).toBe(text)
})

test.each([
  ['ResourcesSoldOut.ChargeStatusException', '识别次数不足，请联系管理员'],
  ['FailedOperation.OcrFailed', '识别失败！'],
  ['-1', '图片太暗'],
])('a failure %s is told and gives an empty text', async (code, message) => {
  answer = { code, msg: '图片太暗' }
  const { useSweepEffect } = await import('@/common/useSweepEffect')
  expect(await useSweepEffect(3)).toBe('')
  await vi.waitFor(() => expect(document.querySelector('.van-toast')?.textContent).toBe(message))
})

test('a permission refused for good leads to the settings', async () => {
  answer = { code: -2, never: true }
  const { useSweepEffect } = await import('@/common/useSweepEffect')
  const text = useSweepEffect(3)
  await vi.waitFor(() => expect(document.querySelector('.van-dialog')?.textContent).toContain('请前往设置！'))
  document.querySelector<HTMLElement>('.van-dialog__confirm')?.click()
  expect(await text).toBe('')
  expect(openAppSettings).toHaveBeenCalled()
})

test('who grants the permission after all reads again', async () => {
  answer = { code: -2 }
  const { useSweepEffect } = await import('@/common/useSweepEffect')
  const text = useSweepEffect(3, async () => 'LSV3')
  await vi.waitFor(() => expect(document.querySelector('.van-dialog')?.textContent).toContain('请授予！'))
  document.querySelector<HTMLElement>('.van-dialog__confirm')?.click()
  expect(await text).toBe('LSV3')
})
