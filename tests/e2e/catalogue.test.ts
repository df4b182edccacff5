import { expect, test } from 'vitest'
import { openApp } from './app.ts'

test('the home page connects the app to the vehicle catalogue at its own address', async () => {
  const { page } = await openApp({ user: 'admin' })
  await page.waitForFunction(() => localStorage.getItem('EpcItem')?.includes('urlpath'))
  const ask = (vin: string, token?: string) =>
    page.evaluate(
      async ([vin, token]) => {
        const gateway = JSON.parse(localStorage.getItem('EpcItem') ?? '{}')
        const headers = { token: token ?? gateway.token }
        const reply = await fetch(`${gateway.urlpath}/carvin/getVehicleConfig?vin=${vin}`, { headers })
        return reply.json()
      },
      [vin, token] as const,
    )
  expect((await ask('LFV2A21K5D3000001')).data).toMatchObject({ modelName: expect.stringContaining(' ') })
  expect(await ask('LFV')).toMatchObject({ code: -13 })
  expect(await ask('LFV2A21K5D3000001', 'stranger')).toMatchObject({ code: 40006 })
})
