import { changeReply, countLateFrames, median, multiply, timeResponse } from '../measure.mjs'
import { openRoute, pageAt, signIn } from '../phone.mjs'

const list = 'pages/outbound/list/list'
const editor = 'pages/outbound/index/index'
const picker = 'pages/outbound/goodsList/goodsList'
const ms = (time) => `${Math.round(time)} ms`

async function tap(page, target, shows) {
  await target.scrollIntoViewIfNeeded()
  const { x, y, width, height } = await target.boundingBox()
  const act = () => page.touchscreen.tap(x + width / 2, y + height / 2)
  return timeResponse(page, { event: 'touchend', act, shows })
}

/** Long lists and bills. */
export default async function long({ openPhone, accounts, likeCheapPhone, many }) {
  const page = await openPhone()
  await page.goto('')
  await signIn(page, accounts.admin)
  await changeReply(page, 'outm/page', (data) => {
    data.records = multiply(data.records, many(1000), (place) => ({ id: place }))
  })
  await page.evaluate(makeLongBill)
  await openRoute(page, `${list}?type=0`)
  const cards = pageAt(page, list).getByRole('button', { name: '查看订单' })
  await cards.first().waitFor()
  await page.waitForTimeout(1000)
  await likeCheapPhone(page)
  await page.waitForTimeout(1000)
  const late = await pageAt(page, list).locator('.page-scroll').evaluate(countLateFrames)

  await page.unrouteAll({ behavior: 'wait' })
  await page.evaluate(() => history.back())
  await openRoute(page, `${list}?type=0`)
  await cards.first().waitFor()
  await page.waitForTimeout(1000)

  const openings = []
  const keys = []
  const additions = []
  for (let run = 0; run < many(3); run++) {
    const bill = pageAt(page, editor)
    openings.push(await tap(page, cards.first(), `[data-path="${editor}"] .entry`))
    await page.waitForTimeout(1500)
    await bill.locator('.entry').first().tap()
    await page.getByRole('textbox', { name: '数量', exact: true }).focus()
    for (const key of ['1', '2', '3'])
      keys.push(await timeResponse(page, { event: 'keydown', act: () => page.keyboard.press(key) }))
    await page.getByRole('button', { name: '取消', exact: true }).tap()

    await bill.getByText('添加商品').tap()
    const goods = pageAt(page, picker)
    await goods.locator('.goods').nth(run).tap()
    await page.getByRole('button', { name: '确认', exact: true }).tap()
    await page.waitForTimeout(600)
    additions.push(await tap(page, goods.getByText('选好了'), `[data-path="${editor}"] .entry`))
    await page.evaluate(() => history.back())
    await page.getByRole('button', { name: '退出' }).tap()
    await cards.first().waitFor()
    await page.waitForTimeout(600)
  }
  return [
    { what: 'Late frames while scrolling 1000 bills', figure: `${late} %`, aim: '0 %' },
    { what: 'Until a bill of 300 lines is open', figure: ms(median(openings)), aim: '300 ms' },
    { what: 'A key in a quantity of this bill', figure: ms(median(keys)), aim: '50 ms' },
    { what: 'Goods from the picker to this bill', figure: ms(median(additions)), aim: '100 ms' },
  ]
}

/** Gives the latest draft 300 lines. */
async function makeLongBill() {
  const headers = { token: JSON.parse(localStorage.getItem('Token') ?? '""'), 'Content-Type': 'application/json' }
  const ask = async (path, body) =>
    (await (await fetch(`/api/outm/${path}`, { headers, method: body ? 'POST' : 'GET', body })).json()).data
  const { records } = await ask('page?current=1&size=1&approval=0')
  const bill = await ask(`getVoByFP?poutcode=${records[0].poutcode}`)
  const lines = Array.from({ length: 300 }, (_, place) => ({ ...bill.outdList[0], itemcode: `T${place}` }))
  await ask('update', JSON.stringify({ ...bill, outdList: lines }))
}
