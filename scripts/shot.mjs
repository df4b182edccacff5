// npm run shot -- ROUTE [--user salesman] [--out file] [--full]
// Takes a picture of a page as a signed-in user sees it, for example: npm run shot -- 'pages/outbound/list/list?type=0'
import { mkdirSync } from 'node:fs'
import { dirname, resolve } from 'node:path'
import { parseArgs } from 'node:util'
import { createServer } from 'vite'
import { launchBrowser, openRoute, pageAt, phone, signIn, watchRequests } from './phone.mjs'

const { values: options, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    user: { type: 'string', default: 'admin' },
    out: { type: 'string' },
    full: { type: 'boolean', default: false },
  },
})
const route = (positionals[0] ?? 'pages/index/index').replace(/^\//, '')
const [path] = route.split('?')

const server = await createServer({
  logLevel: 'error',
  server: { port: 0, host: '127.0.0.1', watch: null, hmr: false },
})
await server.listen()
const browser = await launchBrowser()
try {
  const page = await browser.newPage(phone)
  page.setDefaultTimeout(20_000)
  page.on('pageerror', (error) => console.error(`Page error: ${error.stack}`))
  page.on('console', (message) => message.type() === 'error' && console.error(`Console error: ${message.text()}`))
  const quiet = watchRequests(page)
  await page.goto(`http://127.0.0.1:${server.httpServer.address().port}/`)
  if (path !== 'pages/login/login') {
    const { accounts } = await server.ssrLoadModule('/standin/accounts.ts')
    const user = accounts[options.user]
    if (!user) throw new Error(`--user is one of: ${Object.keys(accounts).join(', ')}`)
    await signIn(page, user)
    if (path !== 'pages/index/index') await openRoute(page, route)
  }
  await quiet()
  if (options.full) {
    const height = await pageAt(page, path)
      .locator('.page-scroll')
      .first()
      .evaluate((scroller) => scroller.scrollHeight)
    await page.setViewportSize({ width: phone.viewport.width, height: Math.max(height, phone.viewport.height) })
    await quiet()
  }
  const file = resolve(options.out ?? `shots/${route.replace(/[^\w=-]+/g, '-')}.png`)
  mkdirSync(dirname(file), { recursive: true })
  await page.screenshot({ path: file })
  console.log(file)
} finally {
  await browser.close()
  await server.close()
}
