import type { RoutePath } from '../../../src/routes.ts'
import { openPhone } from '../app.ts'
import type { ground as Ground } from './main.ts'

declare global {
  const ground: typeof Ground
}

/** The page stack in a real browser, with probes for pages: see Probe.vue. */
export async function openGround() {
  const phone = await openPhone({ path: 'tests/e2e/ground/index.html' })
  const { page } = phone
  const top = page.locator('.page:not(.page-away)')
  const title = (name: string) => top.locator('h1', { hasText: new RegExp(`^${name}$`) }).waitFor()
  // A page that is covered before it was drawn was never shown.
  await title('home')
  return {
    ...phone,
    top,
    open: (name: string, query = {}) =>
      page.evaluate((all) => void ground.openPage('pages/order/order' as RoutePath, all), { name, ...query }),
    title,
    depth: () => page.evaluate(() => ground.stack.length),
  }
}
