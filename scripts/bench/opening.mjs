import { changeReply, median, multiply } from '../measure.mjs'
import { openRoute, pageAt, signIn } from '../phone.mjs'

/**
 * Pages that open with much to show: each is a row here. `reply` is the end of the path that is asked for the records,
 * `count` how many come, and `shows` what is there when the page can be read. Few lists ask for more than 100 at a time.
 */
const pages = [
  { what: '100 goods', route: 'pages/index/goodsAttribute/goodsList/goodsList', reply: 'itemm/page', count: 100 },
  { what: '100 sales', route: 'pages/outbound/list/list', reply: 'outm/page', count: 100 },
]

/** Milliseconds until the page shows something that matches. Runs in the browser. */
async function timeOpening([route, shows]) {
  const start = performance.now()
  location.hash = `/${route}`
  const isShown = () => [...document.querySelectorAll(shows)].some((element) => element.checkVisibility())
  while (!isShown()) await new Promise(requestAnimationFrame)
  await new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)))
  return performance.now() - start
}

export default async function opening({ openPhone, accounts, likeCheapPhone, many }) {
  const page = await openPhone()
  await page.goto('')
  await signIn(page, accounts.admin)
  const rows = []
  for (const { what, route, reply, count, shows = '.row', aim = '300 ms' } of pages) {
    const path = route.split('?')[0]
    await changeReply(page, reply, (data) => {
      data.records = multiply(data.records, many(count), (place) => ({ id: place, itemcode: `T${place}` }))
    })
    // The first time fetches its code.
    await openRoute(page, route)
    const times = []
    for (let run = 0; run < many(5); run++) {
      await page.evaluate(() => history.back())
      await pageAt(page, 'pages/index/index').waitFor()
      await page.waitForTimeout(700)
      if (!run) await likeCheapPhone(page)
      times.push(await page.evaluate(timeOpening, [route, `[data-path="${path}"] ${shows}`]))
    }
    await page.evaluate(() => history.back())
    await page.unrouteAll({ behavior: 'wait' })
    rows.push({ what: `Until ${what} are listed`, figure: `${Math.round(median(times))} ms`, aim })
  }
  return rows
}
