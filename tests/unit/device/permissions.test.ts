import { afterAll, beforeEach, expect, test, vi } from 'vitest'

const phone = { platform: 'android', openAppSettings: vi.fn() }
const requestPermissions = vi.fn()
/** What the system says about each permission, once Bluetooth could not be opened. */
let bluetooth: Record<string, string> = {}

async function permissions() {
  vi.resetModules()
  vi.doMock('@/runtime/device/phone', () => phone)
  vi.doMock('@/runtime/device/plugins', () => ({ callPlugin: async () => bluetooth }))
  vi.doMock('@capacitor/camera', () => ({ Camera: { requestPermissions } }))
  return import('@/store/permissions')
}
beforeEach(() => {
  phone.platform = 'android'
  requestPermissions.mockReset()
})
afterAll(() => {
  vi.doUnmock('@/runtime/device/phone')
  vi.doUnmock('@/runtime/device/plugins')
  vi.doUnmock('@capacitor/camera')
  vi.resetModules()
})

const dialogText = () => document.querySelector('.van-dialog__message')?.textContent

test.each([
  ['granted', 1, true],
  ['prompt-with-rationale', 0, false],
  ['denied', -1, true],
])('the system answers %s', async (answer, grant, explained) => {
  const state = await permissions()
  requestPermissions.mockResolvedValue({ camera: answer })
  expect(await state.requestPermissions('CAMERA')).toBe(grant)
  expect(state.explained.CAMERA).toBe(explained)
  if (grant === -1) await vi.waitFor(() => expect(dialogText()).toBe('操作权限已被拒绝，请手动前往设置'), 5000)
})

test('the explanation stands beside the question of the system, and goes with it', async () => {
  const state = await permissions()
  let answer = (_: object) => {}
  requestPermissions.mockReturnValue(new Promise((resolve) => (answer = resolve)))
  const asked = state.requestPermissions('CAMERA')
  await vi.waitFor(() => expect(document.body.textContent).toContain('相机权限/存储权限使用说明'), 5000)
  answer({ camera: 'granted' })
  await asked
  expect(document.body.textContent).not.toContain('相机权限/存储权限使用说明')
})

test('a question that fails counts as refused', async () => {
  const state = await permissions()
  requestPermissions.mockRejectedValue(new Error('no camera plugin'))
  expect(await state.requestPermissions('CAMERA')).toBe(-1)
})

test.each([
  ['Android 11', { BLUETOOTH: 'granted', BLUETOOTH_CONNECT: 'prompt', ACCESS_FINE_LOCATION: 'denied' }, -1],
  ['Android 11, asked again', { BLUETOOTH: 'granted', ACCESS_FINE_LOCATION: 'prompt-with-rationale' }, 0],
  ['Android 12', { BLUETOOTH: 'prompt', BLUETOOTH_CONNECT: 'denied', ACCESS_FINE_LOCATION: 'granted' }, -1],
  [
    'Android 12, which needs no place',
    { BLUETOOTH: 'prompt', BLUETOOTH_CONNECT: 'prompt', ACCESS_FINE_LOCATION: 'denied' },
    0,
  ],
])('what Bluetooth needs was refused: %s', async (_system, states, grant) => {
  bluetooth = states
  expect(await (await permissions()).requestPermissions('BLUETOOTH_CONNECT')).toBe(grant)
})

test('an iPhone asks by itself, and only refused Bluetooth is told', async () => {
  phone.platform = 'ios'
  const state = await permissions()
  expect(await state.requestPermissions('CAMERA')).toBe(1)
  expect(requestPermissions).not.toHaveBeenCalled()
  expect(await state.requestPermissions('BLUETOOTH_CONNECT')).toBe(-1)
})
