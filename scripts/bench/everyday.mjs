import { countBytes, heldMemory, likeCheapPhone, median, timeResponse, watchArrival } from '../measure.mjs'
import { openRoute, pageAt, signIn } from '../phone.mjs'

const runs = 5
const home = 'pages/index/index'
const menu = 'pages/index/allFunction/allFunction'
const visited = ['pages/outbound/list/list', 'pages/outbound/index/index', 'pages/storage/list/list', menu]

const round = (ms) => `${Math.round(ms)} ms`
/** What a page draws itself; its frame is there before its code. */
const contentOf = (path) => `[data-path="${path}"] .van-pull-refresh__track > :not(.van-pull-refresh__head)`

/** Starting the app, going to another page, and what stays behind of pages that were closed. */
export default async function everyday({ openPhone, accounts }) {
  const figures = { size: [], signIn: [], home: [], firstTap: [], laterTap: [] }
  for (let run = 0; run < runs; run++) {
    const page = await openPhone()
    await likeCheapPhone(page)
    const bytes = await countBytes(page)
    const arrival = await watchArrival(page, `.login button[type=submit], [data-path="${home}"] nav button`)
    await page.goto('')
    figures.signIn.push(await arrival())
    figures.size.push(bytes())

    await signIn(page, accounts.admin)
    await page.reload()
    figures.home.push(await arrival())

    for (const times of [figures.firstTap, figures.laterTap]) {
      const more = pageAt(page, home).getByRole('button', { name: '更多' })
      await page.waitForTimeout(1000)
      times.push(await timeResponse(page, { event: 'touchend', act: () => more.tap(), shows: contentOf(menu) }))
      await page.evaluate(() => history.back())
      await pageAt(page, home).waitFor()
    }
    await page.context().close()
  }
  return [
    { what: 'First load, compressed', figure: `${Math.round(median(figures.size) / 1000)} KB`, aim: '200 KB' },
    { what: 'Until the sign-in page can be used', figure: round(median(figures.signIn)), aim: '1500 ms' },
    { what: 'Until the home page can be used', figure: round(median(figures.home)), aim: '1500 ms' },
    { what: 'From a tap to the next page, the first time', figure: round(median(figures.firstTap)), aim: '100 ms' },
    { what: 'From a tap to the next page, later', figure: round(median(figures.laterTap)), aim: '100 ms' },
    { what: 'Memory kept of 50 closed pages', figure: await leftBehind(openPhone, accounts), aim: '0.0 MB' },
  ]
}

async function leftBehind(openPhone, accounts) {
  const page = await openPhone()
  await page.goto('')
  await signIn(page, accounts.admin)
  const visit = async (count) => {
    for (let place = 0; place < count; place++) {
      const path = visited[place % visited.length] ?? menu
      await openRoute(page, path)
      await page.locator(contentOf(path)).first().waitFor()
      await page.evaluate(() => history.back())
      await pageAt(page, home).waitFor()
    }
    await page.waitForTimeout(1000)
    return heldMemory(page)
  }
  const before = await visit(2 * visited.length)
  const after = await visit(50)
  return `${((after - before) / 1e6).toFixed(1)} MB`
}
