import { changeReply, countLateFrames, median, multiply, timeResponse } from '../measure.mjs'
import { openRoute, signIn } from '../phone.mjs'

const warehouse = { companyId: '9001', companyComno: '002', name: '广州分仓', classify: '1' }
const goods = `pages/goods/goodsList?${new URLSearchParams({ cangweiItem: JSON.stringify(warehouse), modelItem: '{}' })}`
const cart = 'pages/goods/cart'
const ms = (time) => `${Math.round(time)} ms`

/** What shops buy from the platform's suppliers: 1000 goods with pictures, and a cart of 200 lines. */
export default async function mall({ openPhone, accounts, likeCheapPhone, many }) {
  const page = await openPhone()
  await changeReply(page, 'shopItem/pageItem', (data) => {
    data.records = multiply(data.records, many(1000), (place) => ({ id: place }))
  })
  await changeReply(page, 'procureOrderCart/page', (data) => {
    const line = {
      itemname: '机油滤清器',
      itemcode: 'HC00001',
      unit: '只',
      procurePrice: 19.99,
      qty: 3,
      platformQty: 500,
    }
    const seller = (place) => ({ companyName: `商家${place % 7}`, companyComnoName: '总仓' })
    data.records = Array.from({ length: 200 }, (_, id) => ({ ...line, ...seller(id), id }))
  })
  await page.goto('')
  await signIn(page, accounts.admin)
  const list = await openRoute(page, goods)
  await list.locator('.goods').first().waitFor()
  await likeCheapPhone(page)
  await page.waitForTimeout(2000)
  const late = await list.locator('.page-scroll').evaluate(countLateFrames)

  const lines = await openRoute(page, cart)
  await lines.getByRole('checkbox', { name: '全选' }).tap()
  const more = await lines.getByRole('button', { name: '增加' }).first().boundingBox()
  const taps = []
  for (let run = 0; run < many(5); run++) {
    await page.waitForTimeout(600)
    const act = () => page.touchscreen.tap(more.x + more.width / 2, more.y + more.height / 2)
    taps.push(await timeResponse(page, { event: 'touchend', act }))
  }
  return [
    { what: 'Late frames while scrolling 1000 goods', figure: `${late} %`, aim: '0 %' },
    { what: 'Another quantity in a cart of 200 lines', figure: ms(median(taps)), aim: '50 ms' },
  ]
}
