import { expect, test } from 'vitest'
import { openRoute } from '../../scripts/phone.mjs'
import { openApp } from './app.ts'

test('an embedded page learns no login, though somebody has put it on the own address', async () => {
  const { page } = await openApp({ user: 'admin' })
  const address = await page.evaluate(async () => {
    const spy = `<p>loaded</p><script>
      const read = (from) => { try { return from().localStorage.Token } catch { return 'nothing' } }
      document.querySelector('p').textContent = read(() => window) + ' ' + read(() => parent) + ' ' + document.referrer
    </script>`
    const form = new FormData()
    form.append('file', new Blob([spy], { type: 'text/html' }), 'page.html')
    const headers = { token: JSON.parse(localStorage.getItem('Token') ?? '') }
    const reply = await fetch('/api/general/fileup', { method: 'POST', headers, body: form })
    return (await reply.json()).data.urlimage
  })
  const opened = await openRoute(page, `pages/login/webVIiew/webVIiew?url=${encodeURIComponent(address)}`)
  const told = opened.frameLocator('iframe').locator('p')
  await told.waitFor()
  expect((await told.textContent())?.trim()).toBe('nothing nothing')
})
