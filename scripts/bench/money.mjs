import { median, timeResponse } from '../measure.mjs'
import { openRoute, pageAt, signIn } from '../phone.mjs'

const account = 'pages/collection/collection'
const list = 'pages/collection/list'
const settlement = 'pages/collection/add'
const customercode = 'K02999'
const ms = (times) => `${Math.round(median(times))} ms`

async function tap(page, target, shows) {
  await target.waitFor()
  const { x, y, width, height } = await target.boundingBox()
  const act = () => page.touchscreen.tap(x + width / 2, y + height / 2)
  return timeResponse(page, { event: 'touchend', act, shows })
}

/** A customer with a thousand open bills. */
export default async function money({ openPhone, accounts, likeCheapPhone, many }) {
  const page = await openPhone()
  await page.goto('')
  await signIn(page, accounts.admin)
  await page.evaluate(oweMuch, [customercode, many(1000)])
  const opened = await openRoute(page, account)
  await opened.locator('input:visible').fill(customercode)
  await opened.getByText('搜索').first().tap()
  const open = opened.getByRole('button', { name: '收欠款' }).first()
  await open.waitFor()
  await likeCheapPhone(page)

  const openings = []
  const settlements = []
  const keys = []
  for (let run = 0; run < many(3); run++) {
    await page.waitForTimeout(1500)
    openings.push(await tap(page, open, `[data-path="${list}"] article`))
    const bills = pageAt(page, list)
    await bills.getByRole('button', { name: '全选', disabled: false }).tap()
    await page.waitForTimeout(1000)
    settlements.push(await tap(page, bills.getByText('结算'), `[data-path="${settlement}"] article`))
    await pageAt(page, settlement).getByPlaceholder('请输入本次收款金额').fill('')
    await page.waitForTimeout(500)
    for (const key of '98765')
      keys.push(await timeResponse(page, { event: 'keydown', act: () => page.keyboard.press(key) }))
    await page.evaluate(() => history.back())

    await page.getByRole('button', { name: '退出' }).tap()
    await bills.waitFor()
    await page.evaluate(() => history.back())
    await opened.waitFor()
  }
  return [
    { what: 'Until 1000 open bills are listed', figure: ms(openings), aim: '300 ms' },
    { what: 'Until they can be settled', figure: ms(settlements), aim: '300 ms' },
    { what: 'Until a typed amount is spread over them', figure: ms(keys), aim: '50 ms' },
  ]
}

async function oweMuch([customercode, bills]) {
  const headers = { token: JSON.parse(localStorage.getItem('Token') ?? '""'), 'Content-Type': 'application/json' }
  for (let place = 0; place < bills; place++) {
    const body = JSON.stringify({ customercode, arrearamount: 100 + place })
    await fetch('/api/receivablem/addReceivabled', { method: 'POST', headers, body })
  }
}
