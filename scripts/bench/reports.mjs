import { changeReply, countLateFrames, multiply } from '../measure.mjs'
import { openRoute, signIn } from '../phone.mjs'

const report = 'pages/report/sell/index'
const year = 10_000
const page20 = 20

/** A year of sales, line by line: scrolled through page after page, and with all of them here. */
export default async function reports({ openPhone, accounts, likeCheapPhone }) {
  const page = await openPhone()
  await page.goto('')
  await signIn(page, accounts.admin)
  const first = year - 40 * page20
  await changeReply(page, 'statementApp/select/saledetail', (data) => {
    const [size, before] = data.current === 1 ? [first, 0] : [page20, first + (data.current - 2) * page20]
    data.records = multiply(data.records, size, (place) => ({ poutcode: `XS${before + place + 1}` }))
    data.total = year
  })
  const list = await openRoute(page, report)
  await list.getByText('XS1', { exact: true }).first().waitFor()
  const scroller = list.locator('.page-scroll')
  await likeCheapPhone(page)
  await page.waitForTimeout(2000)
  const late = await scroller.evaluate(countLateFrames)
  await scroller.evaluate((element) => element.scrollTo(0, element.scrollHeight))
  await page.waitForTimeout(2000)
  const growing = await scroller.evaluate(countLateFrames)
  return [
    { what: `Late frames while scrolling ${year} lines`, figure: `${late} %`, aim: '0 %' },
    { what: 'The same while the last of them arrive', figure: `${growing} %`, aim: '0 %' },
    { what: 'Elements on the page', figure: String(await page.locator('*').count()), aim: '5000' },
  ]
}
