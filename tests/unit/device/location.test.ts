import { afterEach, expect, test, vi } from 'vitest'
import { position } from '@/runtime/device/location'

const getCurrentPosition = vi.hoisted(() => vi.fn())
vi.mock('@/runtime/device/phone', async (original) => ({ ...(await original<object>()), platform: 'android' }))
vi.mock('@capacitor/geolocation', () => ({ Geolocation: { getCurrentPosition } }))
afterEach(() => vi.unstubAllGlobals())

test.each([
  ['without Google’s services the web view knows the place', 'OS-PLUG-GLOC-0015', { latitude: 31.2, longitude: 121.5 }],
  ['who has refused isn’t asked again', 'OS-PLUG-GLOC-0003', 'refused'],
])('%s', async (_name, code, found) => {
  getCurrentPosition.mockRejectedValue({ code })
  const coords = { latitude: 31.2, longitude: 121.5 }
  vi.stubGlobal('navigator', {
    geolocation: { getCurrentPosition: (done: (place: object) => void) => done({ coords }) },
  })
  expect(await position().catch(() => 'refused')).toEqual(found)
})
