import { expect, test } from 'vitest'
import { countBytes } from '../../scripts/measure.mjs'
import { watchRequests } from '../../scripts/phone.mjs'
import { hold, openApp, openPhone } from './app.ts'

const list = 'pages/outbound/list/list'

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

test('a page that is there from the start waits for what pages of other apps find here', async () => {
  const { page, at } = await openApp({ user: 'admin', route: list })
  const give = await hold(page, '**/assets/install-*.js')
  await page.reload()
  // The home page below it is ours, and waits for nobody.
  await page.locator('[data-path="pages/index/index"] nav button').first().waitFor({ state: 'attached' })
  await page.waitForTimeout(500)
  expect(await at(list).getByRole('tab').count()).toBe(0)
  give()
  await at(list).getByRole('tab').first().waitFor()
})
