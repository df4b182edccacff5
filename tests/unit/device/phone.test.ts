import { afterEach, expect, test, vi } from 'vitest'
import { characteristicsOf, connect, findDevices, write } from '@/runtime/device/bluetooth'
import { request, timeoutMessage } from '@/runtime/http'

afterEach(() => vi.unstubAllGlobals())

test('a request ends in time, even where it cannot be aborted', async () => {
  vi.stubGlobal('fetch', () => new Promise(() => {}))
  await expect(request({ url: '/x', method: 'POST', timeout: 10 })).rejects.toEqual({ errMsg: timeoutMessage })
})

test('a printer is found and gets its bytes in pieces of twenty, in order', async () => {
  const printer = await new Promise<{ deviceId: string }>((found) => findDevices(found))
  await connect(printer.deviceId)
  const [port] = await characteristicsOf(printer.deviceId)
  expect(port).toMatchObject({ notify: true, write: true, read: true })
  const bytes = Uint8Array.from({ length: 45 }, (_, place) => place)
  await write(printer.deviceId, port!, bytes)
  const { written = [] } = window.printer ?? {}
  expect(written.map((chunk) => chunk.length)).toEqual([20, 20, 5])
  expect(written.flat()).toEqual([...bytes])
})

test('the storage of a phone loads, though its plugin looks like a promise', async () => {
  const stored: Record<string, string> = { Token: '"t1"' }
  const operations: Record<string, unknown> = {
    keys: async () => ({ keys: Object.keys(stored) }),
    get: async ({ key }: { key: string }) => ({ value: stored[key] }),
    set: async ({ key, value }: { key: string; value: string }) => Object.assign(stored, { [key]: value }),
  }
  vi.resetModules()
  vi.doMock('@capacitor/core', () => ({
    Capacitor: { isNativePlatform: () => true, isPluginAvailable: () => false },
    registerPlugin: () => ({}),
  }))
  vi.doMock('@capacitor/preferences', () => ({
    Preferences: new Proxy({}, { get: (_, name: string) => operations[name] ?? (() => new Promise(() => {})) }),
  }))
  const { loadStorage, storage } = await import('@/runtime/storage')
  await loadStorage()
  expect(storage.get('Token')).toBe('t1')
  storage.set('ShopList', [1 as never])
  await vi.waitFor(() => expect(stored.ShopList).toBe('[1]'))
  vi.doUnmock('@capacitor/core')
  vi.doUnmock('@capacitor/preferences')
  vi.resetModules()
})
