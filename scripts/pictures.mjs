// node scripts/pictures.mjs
// Takes the pictures in the README anew.
import { writeFileSync } from 'node:fs'
import { runnerImport } from 'vite'
import { launchBrowser, openRoute, pageAt, phone, scan, signIn, watchRequests } from './phone.mjs'
import { serveBuild } from './preview.mjs'

const { accounts } = (await runnerImport('./standin/accounts.ts')).module
// The stand-in answers, whatever backend `.env.local` names.
process.env.VITE_API_URL = ''
const { port, close } = await serveBuild()
const browser = await launchBrowser()
const context = await browser.newContext({ ...phone, deviceScaleFactor: 1.25 })
const page = await context.newPage()
const quiet = watchRequests(page)

/** A browser is at hand that makes small files. */
async function take(/** @type {string} */ name) {
  await quiet()
  const taken = `data:image/png;base64,${(await page.screenshot()).toString('base64')}`
  const small = await page.evaluate(async (source) => {
    const picture = Object.assign(new Image(), { src: source })
    await picture.decode()
    const { width, height } = picture
    const canvas = Object.assign(document.createElement('canvas'), { width, height })
    canvas.getContext('2d')?.drawImage(picture, 0, 0)
    return canvas.toDataURL('image/webp', 0.85)
  }, taken)
  writeFileSync(`docs/${name}.webp`, small.split(',')[1] ?? '', 'base64')
}

try {
  await page.goto(`http://127.0.0.1:${port}/`)
  await signIn(page, accounts.admin)
  await page.locator('.banner img').first().waitFor()
  await take('home')

  const sales = await openRoute(page, 'pages/outbound/list/list')
  await sales.locator('.record', { hasText: '已审核' }).first().getByText('查看订单').tap()
  await pageAt(page, 'pages/outbound/checkStorage/checkStorage').getByText('结算', { exact: true }).waitFor()
  await take('sale')

  const counting = await openRoute(page, 'pages/capacity/checkInventory/checkInventory')
  for (const [code, count] of [
    ['HC00004', '41'],
    ['HC00001', '19'],
  ]) {
    await scan(page, code)
    await quiet()
    await counting.getByLabel('实盘数').fill(count)
    await counting.getByText(`实盘 ${count}`).waitFor()
  }
  await take('counting')

  const day = await openRoute(page, 'pages/daily/daily')
  await day.getByText('当期营业').evaluate((title) => title.scrollIntoView())
  await page.waitForTimeout(1000)
  await take('day')
} finally {
  await browser.close()
  await close()
}
