import { expect, test } from 'vitest'
import { openApp } from './app.ts'

test('an embedded page learns no login, though somebody has put it on the own address', async () => {
  const { page, at } = await openApp({ user: 'admin' })
  const address = new URL('/spy.html', page.url()).href
  const spy = `<p>loaded</p><script>
    const read = (from) => { try { return from().localStorage.Token } catch { return 'nothing' } }
    document.querySelector('p').textContent = read(() => window) + ' ' + read(() => parent) + ' ' + document.referrer
  </script>`
  await page.route(address, (route) => route.fulfill({ contentType: 'text/html', body: spy }))
  // The home page has read what the user may do, and writes it no more.
  await at('pages/index/index').locator('.grid').getByText('销售出库').waitFor()
  // Only the app itself opens web pages: here one of its shortcuts does.
  await page.evaluate(
    (appUrl) => {
      const shortcuts = JSON.parse(localStorage.getItem('appUserDefaultList') ?? '[]')
      localStorage.setItem('appUserDefaultList', JSON.stringify([{ ...shortcuts[0], appUrl }]))
      localStorage.setItem('appUserversion', '{"templateCode":"T1"}')
    },
    `/pages/login/webVIiew/webVIiew?url=${encodeURIComponent(address)}`,
  )
  await page.evaluate(async () => {
    const headers = { token: JSON.parse(localStorage.getItem('Token') ?? ''), 'Content-Type': 'application/json' }
    const body = JSON.stringify({ commonList: JSON.parse(localStorage.getItem('appUserDefaultList') ?? '[]') })
    await fetch('/api/appUserCommon/saveAndUpdate', { method: 'POST', headers, body })
  })
  await page.reload()
  await at('pages/index/index').locator('.grid button').first().tap()
  const told = at('pages/login/webVIiew/webVIiew').frameLocator('iframe').locator('p')
  await told.waitFor()
  expect((await told.textContent())?.trim()).toBe('nothing nothing')
})
