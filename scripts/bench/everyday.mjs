import { countBytes, heldMemory, median, timeResponse, watchArrival } from '../measure.mjs'
import { contents, openRoute, pageAt, signIn } from '../phone.mjs'

const home = 'pages/index/index'
const salesList = 'pages/outbound/list/list'
const menu = 'pages/index/allFunction/allFunction'
/** What is tapped on the home page, and the page that it opens. */
const taps = [
  { button: '销售历史', path: salesList, name: 'sales list' },
  { button: '更多', path: menu, name: 'function menu' },
]
const visited = [salesList, menu, 'pages/outbound/index/index', 'pages/storage/list/list']

const round = (ms) => `${Math.round(ms)} ms`
const contentOf = (path) => `[data-path="${path}"] ${contents}`

/** Starting the app, going to another page, and what stays behind of pages that were closed. */
export default async function everyday({ openPhone, accounts, likeCheapPhone, many }) {
  const figures = { size: [], signIn: [], home: [] }
  const tapTimes = taps.map(() => ({ first: [], later: [] }))
  for (let run = 0; run < many(5); run++) {
    const page = await openPhone()
    await likeCheapPhone(page)
    const bytes = await countBytes(page)
    const arrival = await watchArrival(page, `.entry button[type=submit], [data-path="${home}"] nav button`)
    await page.goto('')
    figures.signIn.push(await arrival())
    figures.size.push(bytes())

    await signIn(page, accounts.admin)
    await page.reload()
    figures.home.push(await arrival())

    for (const [place, { button, path }] of taps.entries())
      for (const times of [tapTimes[place].first, tapTimes[place].later]) {
        await page.waitForTimeout(1000)
        const { x, y } = await pageAt(page, home).getByRole('button', { name: button }).boundingBox()
        const act = () => page.touchscreen.tap(x + 20, y + 20)
        times.push(await timeResponse(page, { event: 'touchend', act, shows: contentOf(path) }))
        await page.evaluate(() => history.back())
        await pageAt(page, home).waitFor()
      }
    await page.context().close()
  }
  return [
    { what: 'First load, compressed', figure: `${Math.round(median(figures.size) / 1000)} KB`, aim: '125 KB' },
    { what: 'Until the sign-in page can be used', figure: round(median(figures.signIn)), aim: '1500 ms' },
    { what: 'Until the home page can be used', figure: round(median(figures.home)), aim: '1500 ms' },
    ...taps.flatMap(({ name }, place) => [
      { what: `From a tap to the ${name}, first time`, figure: round(median(tapTimes[place].first)), aim: '100 ms' },
      { what: `From a tap to the ${name}, later`, figure: round(median(tapTimes[place].later)), aim: '100 ms' },
    ]),
    { what: 'Memory kept of 50 closed pages', figure: await leftBehind({ openPhone, accounts, many }), aim: '20 KB' },
  ]
}

async function leftBehind({ openPhone, accounts, many }) {
  const page = await openPhone()
  await page.goto('')
  await signIn(page, accounts.admin)
  const visit = async (count) => {
    for (let place = 0; place < count; place++) {
      const path = visited[place % visited.length]
      await openRoute(page, path)
      await page.locator(contentOf(path)).first().waitFor()
      await page.evaluate(() => history.back())
      await pageAt(page, home).waitFor()
    }
    await page.waitForTimeout(1000)
    return heldMemory(page)
  }
  const before = await visit(many(2 * visited.length))
  const after = await visit(many(50))
  return `${Math.round((after - before) / 1000)} KB`
}
