// npm run shot -- ROUTE … [--user salesman] [--out file] [--full] [--width 320] [--text 1.3] [--calls]
// Takes a picture of a page as a signed-in user sees it, for example: npm run shot -- 'pages/outbound/list/list?type=0'
// Several pages stand side by side in one strip; --all puts every page there is on a few sheets,
// or those whose paths begin with what is named. --calls also prints what the page asks the backend, and the answers.
import { mkdirSync } from 'node:fs'
import { dirname, resolve } from 'node:path'
import { parseArgs } from 'node:util'
import { createServer } from 'vite'
import { builtPages, openEveryPage } from './everyPage.mjs'
import { launchBrowser, openRoute, pageAt, phone, signIn, watchRequests } from './phone.mjs'

const { values: options, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    all: { type: 'boolean', default: false },
    user: { type: 'string', default: 'admin' },
    out: { type: 'string' },
    full: { type: 'boolean', default: false },
    calls: { type: 'boolean', default: false },
    width: { type: 'string', default: String(phone.viewport.width) },
    // How much larger than usual the phone writes.
    text: { type: 'string', default: '1' },
  },
})
const width = Number(options.width)
const viewport = { width, height: width > 500 ? Math.round(width * 1.33) : phone.viewport.height }
const onOneSheet = 24
const routes = (positionals.length ? positionals : ['pages/index/index']).map((route) => route.replace(/^\//, ''))
const isThere = (route) =>
  builtPages().some((page) => (options.all ? page.startsWith(route) : page === route.split('?')[0]))
const unknown = routes.filter((route) => !isThere(route))
if (unknown.length) {
  console.error(`No such page: ${unknown.join(', ')}`)
  process.exit(1)
}

// It signs in with the stand-in's accounts, whatever backend `.env.local` names.
process.env.VITE_API_URL = ''
const server = await createServer({
  logLevel: 'error',
  server: { port: 0, host: '127.0.0.1', watch: null, hmr: false },
})
await server.listen()
const origin = `http://127.0.0.1:${server.httpServer.address().port}`
// Libraries that are new since the last time are found before the first page asks for them.
await server.warmupRequest('/src/main.ts')
await server.waitForRequestsIdle()
const browser = await launchBrowser()
try {
  const context = await browser.newContext({ ...phone, viewport })
  await context.addInitScript(
    (text) => {
      addEventListener('DOMContentLoaded', () => document.body.style.setProperty('-webkit-text-size-adjust', text))
    },
    `${Number(options.text) * 100}%`,
  )
  if (options.all) await takeAll(context)
  else if (routes.length === 1) await take(await context.newPage(), routes[0], fileFor(routes[0]))
  else await takeStrip(context)
} finally {
  await browser.close()
  await server.close()
}

function fileFor(name, sheet = '') {
  const out = options.out?.replace(/\.png$/, '') ?? `shots/${name.replace(/[^\w=-]+/g, '-')}`
  const file = resolve(`${out}${sheet}.png`)
  mkdirSync(dirname(file), { recursive: true })
  return file
}

async function start(page) {
  const { accounts } = await server.ssrLoadModule('/standin/accounts.ts')
  const user = accounts[options.user]
  if (!user) throw new Error(`--user is one of: ${Object.keys(accounts).join(', ')}`)
  await signIn(page, user)
}

/** Of a long list, one entry shows what the others are like. */
function shorten(_name, value) {
  return Array.isArray(value) && value.length > 12 ? [value[0], `and ${value.length - 1} more`] : value
}
async function printCall(response) {
  const [, path] = /^\w+:\/\/[^/]+\/(?:api|gateway)\/(.*)/.exec(response.url()) ?? []
  if (!path || !options.calls) return
  const request = response.request()
  const reply = await response.json().catch(() => undefined)
  console.log(`\n${request.method()} ${decodeURIComponent(path)} ${request.postData() ?? ''}`)
  console.log(JSON.stringify(reply, shorten, 2))
}

async function take(page, route, file) {
  const [path] = route.split('?')
  page.setDefaultTimeout(20_000)
  page.on('pageerror', (error) => console.error(`Page error: ${error.stack}`))
  page.on('console', (message) => message.type() === 'error' && console.error(`Console error: ${message.text()}`))
  const quiet = watchRequests(page)
  const isFirst = ['pages/login/login', 'pages/index/index'].includes(path)
  if (isFirst) page.on('response', printCall)
  await page.goto(origin)
  const isSignedOut = await page.evaluate(() => !localStorage.getItem('Token'))
  if (path !== 'pages/login/login') {
    if (isSignedOut) await start(page)
    if (!isFirst) {
      // What the home page asks has nothing to do with this one.
      if (options.calls) await quiet()
      page.on('response', printCall)
      await openRoute(page, route)
    }
  }
  await quiet()
  if (options.full) {
    const scroller = pageAt(page, path).locator('.page-scroll').first()
    const height = await scroller.evaluate((content) => content.scrollHeight)
    await page.setViewportSize({ width, height: Math.max(height, viewport.height) })
    await quiet()
  }
  if (file) console.log(file)
  return page.screenshot({ path: file })
}

/** Lays pictures out side by side, small, each below its name. */
async function lay(pictures, file, { columns, size = 240 }) {
  const page = await browser.newPage({ viewport: { width: columns * (size + 12) + 12, height: 100 } })
  const figures = pictures.map(({ name, picture }) => {
    const source = `data:image/png;base64,${picture.toString('base64')}`
    return `<figure>${name && `<figcaption>${name}</figcaption>`}<img src="${source}" width="${size}"></figure>`
  })
  await page.setContent(`<style>
    body { display: grid; grid-template-columns: repeat(${columns}, ${size}px); gap: 12px; margin: 12px; background: #9aa3ad }
    figure { margin: 0 }
    figcaption { overflow: hidden; font: 11px/16px sans-serif; white-space: nowrap; direction: rtl; text-align: left }
    img { display: block; border-radius: 8px }
  </style>${figures.join('')}`)
  await page.screenshot({ path: file, fullPage: true })
  await page.close()
  console.log(file)
}

async function takeStrip(context) {
  const pictures = []
  for (const route of routes) {
    const page = await context.newPage()
    pictures.push({ name: '', picture: await take(page, route) })
    await page.close()
  }
  await lay(pictures, fileFor('strip'), { columns: routes.length })
}

async function takeAll(context) {
  const home = await context.newPage()
  await home.goto(origin)
  await start(home)
  const pictures = []
  const wanted = positionals.length ? positionals : undefined
  await openEveryPage(
    context,
    origin,
    async (page, path, faults) => {
      for (const fault of faults) console.error(`${path}: ${fault}`)
      await page.page().waitForTimeout(300)
      pictures.push({ name: path.slice('pages/'.length), picture: await page.page().screenshot() })
    },
    wanted,
  )
  pictures.sort((one, other) => one.name.localeCompare(other.name))
  for (let first = 0; first < pictures.length; first += onOneSheet) {
    const file = fileFor(`all-${options.user}`, `-${first / onOneSheet + 1}`)
    await lay(pictures.slice(first, first + onOneSheet), file, { columns: 8 })
  }
}
