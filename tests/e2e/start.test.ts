import { expect, test } from 'vitest'
import { countBytes } from '../../scripts/measure.mjs'
import { watchRequests } from '../../scripts/phone.mjs'
import { openPhone } from './app.ts'

/** In bytes as they travel. In a cellar 10,000 of them take a second. */
const firstLoad = 125_000

test('a new phone is soon asked to sign in, and has loaded nothing that can wait', async () => {
  let loaded = () => 0
  let settled = async () => {}
  const prepare = async (page: Parameters<typeof watchRequests>[0]) => {
    loaded = await countBytes(page)
    settled = watchRequests(page)
  }
  const { page } = await openPhone({ prepare })
  await page.getByRole('button', { name: '登录' }).waitFor()
  await settled()
  expect(loaded()).toBeGreaterThan(50_000)
  expect(loaded()).toBeLessThan(firstLoad)
})
