import { median, timeResponse } from '../measure.mjs'
import { openRoute, pageAt, signIn } from '../phone.mjs'

const menu = 'pages/index/allFunction/allFunction'
const categories = 'pages/user/classify/classify'
const ms = (time) => `${Math.round(time)} ms`

/** Fills the backend with so many categories, so many below each, and below these. */
async function growTree(counts) {
  const headers = { token: JSON.parse(localStorage.getItem('Token') ?? '""'), 'Content-Type': 'application/json' }
  const add = async (pid, place) => {
    const body = JSON.stringify({ pid, attributetype: `分类${pid}${place}`, shopsale: 1 })
    return (await (await fetch('/api/attributetype/save', { method: 'POST', headers, body })).json()).data.attributecode
  }
  const below = async (pid, [count, ...deeper]) => {
    for (let place = 0; place < (count ?? 0); place++) await below(await add(pid, place), deeper)
  }
  await below('-', counts)
}

/** A tree of 2000 categories: its page, and a branch of it. */
export default async function measure({ openPhone, accounts, likeCheapPhone, many }) {
  const page = await openPhone()
  await page.goto('')
  await signIn(page, accounts.admin)
  await page.evaluate(growTree, [10, 18, 10].map(many))
  const list = await openRoute(page, menu)
  const tree = pageAt(page, categories)
  await likeCheapPhone(page)
  const tap = async (target, shows) => {
    await page.waitForTimeout(1000)
    await target.scrollIntoViewIfNeeded()
    const { x, y } = await target.boundingBox()
    const act = () => page.touchscreen.tap(x + 20, y + 20)
    return timeResponse(page, { event: 'touchend', act, shows: `[data-path="${categories}"] ${shows}` })
  }
  const pages = []
  const branches = []
  for (let run = 0; run < many(5); run++) {
    pages.push(await tap(list.getByRole('button', { name: '商品分类' }), '.level-1'))
    branches.push(await tap(tree.locator('.level-1 .name').first(), '.level-2'))
    await page.evaluate(() => history.back())
    await list.waitFor()
  }
  return [
    { what: 'From a tap to 2000 categories', figure: ms(median(pages)), aim: '100 ms' },
    { what: 'A branch of 200 of them', figure: ms(median(branches)), aim: '100 ms' },
  ]
}
