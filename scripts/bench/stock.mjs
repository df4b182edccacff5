import { changeReply, countLateFrames, median, multiply, timeScan } from '../measure.mjs'
import { openRoute, pageAt, signIn } from '../phone.mjs'

const list = 'pages/inventory/inventory'
const counting = 'pages/capacity/checkInventory/checkInventory'
const ms = (time) => `${Math.round(time)} ms`

/** A long list of stock, and a scanner at a stock-take of 300 lines. */
export default async function stock({ openPhone, accounts, likeCheapPhone, many }) {
  const page = await openPhone()
  await page.goto('')
  await signIn(page, accounts.admin)
  await changeReply(page, 'warehoused/page1', (data) => {
    data.records = multiply(data.records, many(1000), (place) => ({ id: place }))
  })
  await openRoute(page, list)
  await pageAt(page, list).locator('.stock').first().waitFor()
  await page.waitForTimeout(1000)
  await likeCheapPhone(page)
  await page.waitForTimeout(1000)
  const late = await pageAt(page, list).locator('.page-scroll').evaluate(countLateFrames)

  await page.unrouteAll({ behavior: 'wait' })
  await page.evaluate(() => history.back())
  const { draft, known, fresh } = await page.evaluate(makeLongCount)
  const bill = await openRoute(page, `${counting}?e=${encodeURIComponent(JSON.stringify(draft))}`)
  await bill.locator('.entry').first().waitFor()
  await page.waitForTimeout(1000)
  const times = { known: [], fresh: [] }
  for (let run = 0; run < many(7); run++) {
    times.known.push(await page.evaluate(timeScan, [known[run], '.count .last']))
    await page.waitForTimeout(600)
    times.fresh.push(await page.evaluate(timeScan, [fresh[run], '.count .last']))
    await page.waitForTimeout(600)
  }
  return [
    { what: 'Late frames while scrolling 1000 stock cards', figure: `${late} %`, aim: '0 %' },
    { what: 'A scan of goods on a count of 300 lines', figure: ms(median(times.known)), aim: '100 ms' },
    { what: 'A scan that adds goods to it', figure: ms(median(times.fresh)), aim: '100 ms' },
  ]
}

/** A draft with most of the firm's goods, and some more; and goods on it and beside it of which one scan says all. */
async function makeLongCount() {
  const headers = { token: JSON.parse(localStorage.getItem('Token') ?? '""'), 'Content-Type': 'application/json' }
  const ask = async (path, body) =>
    (await (await fetch(`/api/${path}`, { headers, method: body ? 'POST' : 'GET', body })).json()).data
  const { records } = await ask('warehousem/page1?current=1&size=999&comno=001&iszerostock=1')
  const goods = records.sort((one, other) => one.itemcode.localeCompare(other.itemcode)).slice(0, 200)
  const stockcheckdList = Array.from({ length: 300 }, (_, place) => {
    const row = goods[place] ?? { ...goods[0], itemcode: `T${place}` }
    return { ...row, id: '', actualqty: row.stockqty }
  })
  const { pstockcheckcode } = await ask('stockcheckm/save', JSON.stringify({ stockcheckdList }))
  const bins = (await ask('warehoused/page1?current=1&size=9999&comno=001&iszerostock=1')).records
  const inOneBin = records.filter(({ itemcode }) => bins.filter((bin) => bin.itemcode === itemcode).length === 1)
  const isOnIt = ({ itemcode }) => stockcheckdList.some((line) => line.itemcode === itemcode)
  const codes = (rows) => rows.map(({ itemcode }) => itemcode)
  return {
    draft: { pstockcheckcode },
    known: codes(inOneBin.filter(isOnIt)),
    fresh: codes(inOneBin.filter((row) => !isOnIt(row))),
  }
}
