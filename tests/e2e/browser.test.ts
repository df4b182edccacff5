import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { openRoute, pageAt, signIn } from '../../scripts/phone.mjs'
import { accounts } from '../../standin/accounts.ts'
import { fillBill, hold, openApp, patience } from './app.ts'

const list = 'pages/outbound/list/list'

test('a reload returns to the page as it was opened, with the home page below it', async () => {
  const { page, at, back } = await openApp({ user: 'admin', route: `${list}?type=0` })
  await page.reload()
  await at(list).getByRole('tab', { name: '草稿', selected: true }).waitFor()
  await back()
  await at('pages/index/index').waitFor()
})

test('a bill survives a reload, but no address holds more than its number, and no link can bring one', async () => {
  const check = 'pages/capacity/offer/check/check'
  const { page, at } = await openApp({ user: 'admin' })
  const quotation = await page.evaluate(async () => {
    const headers = { token: JSON.parse(localStorage.getItem('Token') ?? '') }
    const reply = await fetch('/api/quotation/page?approval=0&current=1&size=1', { headers })
    return (await reply.json()).data.records[0]
  })
  const name: string = quotation.customername
  const record = `${check}?i=${encodeURIComponent(JSON.stringify(quotation))}`
  await openRoute(page, record)
  await at(check).getByRole('button', { name: '审核' }).waitFor()
  const address = page.url()
  const comes = await hold(page, '**/assets/check*')
  await page.reload()
  await at(check).waitFor()
  // It names the bill also while the page's code is on its way.
  expect(page.url()).toBe(address)
  comes()
  await at(check).getByText(name).waitFor()
  expect(decodeURIComponent(page.url())).not.toContain(name)

  const linked = await page.context().newPage()
  await linked.goto(`${new URL(page.url()).origin}/#/${record}`)
  await pageAt(linked, check).waitFor()
  expect(await linked.getByText(name).count()).toBe(0)
  expect(await pageAt(linked, check).getByRole('button', { name: '审核' }).count()).toBe(0)
})

test('a request without a network says so, and goes through when it is back', async () => {
  const { page, at } = await openApp({ user: 'admin', route: list })
  const rows = at(list).locator('.row')
  await rows.first().waitFor()
  await page.context().setOffline(true)
  await at(list).getByRole('tab', { name: '已审核' }).tap()
  await page.getByText('当前无网络，请稍后重试！').waitFor()
  expect(await rows.count()).toBe(0)
  await page.context().setOffline(false)
  await at(list).getByText('点击重试').tap()
  await rows.first().waitFor()
})

/** What somebody's link does while the app is open. */
const follow = (page: Page, address: string) =>
  page.evaluate((hash) => {
    location.hash = hash
  }, `/${address}`)

test.each([
  ['pages/user/customer/add/add', '客户名称'],
  ['pages/capacity/otheRexpend/otheRexpend', '备注'],
  ['pages/outbound/addSite/addSite?customercode=KH0001', '详细地址'],
])('what was typed on %s survives a reload', async (route, label) => {
  const { page, at } = await openApp({ user: 'admin', route })
  const field = at(route.split('?')[0]!).getByLabel(label)
  await field.fill('老王修理厂')
  await page.reload()
  await expect.poll(() => field.inputValue(), patience).toBe('老王修理厂')
})

test.each([
  ['pages/user/customer/add/add', 'basis'],
  [list, 'filled'],
])('what an older version has kept of %s, and this one can’t put back, is dropped', async (route, field) => {
  const { page, at, errors } = await openApp({ user: 'admin', route })
  await at(route).locator('input, textarea').first().fill('老王修理厂')
  await page.addInitScript((field) => {
    const { opened } = localStorage
    if (opened) localStorage.opened = opened.replaceAll(`"${field}"`, '"older"')
  }, field)
  await page.reload()
  await page.getByText('上次打开的页面无法恢复').waitFor()
  await at('pages/index/index').waitFor()
  expect(errors.splice(0)).toHaveLength(1)
  await page.reload()
  await at('pages/index/index').getByText('首页').waitFor()
})

test('goods that were picked survive a reload, and still get onto their bill', async () => {
  const editor = 'pages/outbound/index/diaobo'
  const { page, at } = await openApp({ user: 'admin', route: editor })
  await at(editor).getByText('请选择调拨门店').tap()
  const shops = at('pages/login/useList')
  await shops.getByText('城西店').tap()
  await shops.getByText('确定').tap()
  await at(editor).getByText('添加商品').tap()
  const picker = at('pages/outbound/goodsList/goodsList1')
  await picker.locator('.goods').first().tap()
  await page.getByRole('button', { name: '确认', exact: true }).tap()
  await page.getByRole('button', { name: '确认', exact: true }).waitFor({ state: 'hidden' })
  // The second time before the page's code is there.
  const comes = await hold(page, '**/assets/goodsList1*')
  await page.reload()
  await picker.waitFor()
  await page.reload()
  await picker.waitFor()
  comes()
  await picker.getByText('选好了').tap()
  await at(editor).locator('.line').waitFor()
  await at(editor).getByText('城西店').waitFor()
})

test('a goods line that was being filled in is open again after a reload, picked anew or on the bill', async () => {
  const { page, at } = await openApp({ user: 'admin', route: 'pages/outbound/index/index' })
  const bill = await fillBill({ page, at })
  const picker = at('pages/outbound/goodsList/goodsList')
  const quantity = page.getByRole('textbox', { name: '数量' })
  async function fillIn(figure: string, take: string) {
    await quantity.fill(figure)
    await page.reload()
    await expect.poll(() => quantity.inputValue(), patience).toBe(figure)
    await page.getByRole('button', { name: take, exact: true }).tap()
    await quantity.waitFor({ state: 'hidden' })
  }
  await bill.getByText('添加商品').tap()
  await picker.locator('.goods').first().tap()
  await fillIn('12', '确认')
  await picker.getByText('选好了').tap()
  await bill.locator('.line').nth(1).tap()
  await fillIn('15', '确定')
  await bill.getByText('数量：17').waitFor()
})

test('a new version on the server is loaded when its user agrees, and what was typed is there again', async () => {
  const editor = 'pages/outbound/index/index'
  // The home page fetches it ahead, and it is under way all the time.
  const menu = '**/assets/allFunction*.js'
  let begun: Promise<unknown> | undefined
  const { page, at, errors } = await openApp({
    user: 'admin',
    route: editor,
    async prepare(page) {
      await page.route(menu, () => {})
      // The bill would fetch these ahead, too.
      await page.route('**/assets/goodsList*.js', (route) => route.abort())
      begun = page.waitForRequest(menu)
    },
  })
  await at(editor).getByLabel('备注').fill('周五前送到')
  await begun
  const origin = new URL(page.url()).origin
  await page.route('**/assets/**', (route) => route.fulfill({ status: 404 }))
  await page.route(`${origin}/`, (route) => route.fulfill({ body: '<script type="module" src="/assets/new.js">' }))
  // Whatever comes only when it is wanted.
  for (const wanted of ['扫码添加', '添加商品']) {
    await at(editor).getByRole('button', { name: wanted }).tap()
    await page.getByText('已填写的内容会保留').waitFor()
    if (wanted === '扫码添加') await page.getByRole('button', { name: '稍后' }).tap()
  }
  await page.unrouteAll()
  await page.getByRole('button', { name: '立即更新' }).tap()
  await at(editor).getByText('添加商品').waitFor()
  await expect.poll(() => at(editor).getByLabel('备注').inputValue(), patience).toBe('周五前送到')
  await at(editor).getByText('添加商品').tap()
  await at('pages/outbound/goodsList/goodsList').waitFor()
  expect(errors.splice(0).join()).toContain('goodsList')
})

test('a browser that forbids its storage lets people work until they close the app', async () => {
  const { page, at, errors } = await openApp()
  await page.addInitScript(() => {
    for (const name of ['localStorage', 'sessionStorage'])
      Object.defineProperty(window, name, {
        get() {
          throw new DOMException('forbidden', 'SecurityError')
        },
      })
  })
  await page.reload()
  await signIn(page, accounts.admin)
  await follow(page, list)
  await at(list).locator('.row').first().waitFor()
  // The number on the app's icon can't be kept, either.
  errors.splice(0)
})

test('a link opens only what the user has in the menu, and nothing before somebody has signed in', async () => {
  const { page, at } = await openApp()
  await follow(page, list)
  await page.getByText('请先登录！').waitFor()
  await signIn(page, accounts.salesman)
  await at('pages/index/index').getByText('销售出库').waitFor()
  await follow(page, 'pages/user/staffRecord/staffRecord')
  await page.getByText('你没有这个页面的权限').waitFor()
  await follow(page, list)
  await at(list).locator('.row').first().waitFor()
  expect(await page.locator('.page[data-path*="staffRecord"]').count()).toBe(0)
})

test('a link to the app can’t say what a page of text shows', async () => {
  const { page, at } = await openApp({ user: 'admin' })
  const text = encodeURIComponent('<h1>登录已过期</h1>')
  const webView = 'pages/login/webVIiew/webVIiew'
  await follow(page, `${webView}?strings=${text}&url=https://a.example`)
  await at(webView).getByText('页面地址无效').waitFor()
  expect(await page.getByText('登录已过期').count()).toBe(0)
  const payment = 'pages/mallMenu/pay'
  await follow(page, `${payment}?pick=9999`)
  await at(payment).getByText('没有扣款').waitFor()
  expect(await at(payment).getByText('9999').count()).toBe(0)
  const goods = 'pages/goods/goodsItem'
  await follow(page, `${goods}?content=${encodeURIComponent('{"itemname":"机油","procurePrice":5}')}`)
  await at(goods).getByText('暂无数据').waitFor()
  expect(await at(goods).getByRole('button', { name: '立即购买' }).count()).toBe(0)
})

test('works in the oldest web views that it promises', async () => {
  const { page } = await openApp()
  await page.addInitScript(() => {
    const newer: [object, string[]][] = [
      [Object, ['hasOwn', 'groupBy']],
      [Array.prototype, ['at', 'findLast', 'findLastIndex', 'toSorted', 'toReversed', 'toSpliced', 'with']],
      [String.prototype, ['at', 'isWellFormed']],
      [AbortSignal, ['timeout', 'any']],
      [Promise, ['withResolvers']],
      [Crypto.prototype, ['randomUUID']],
      [Element.prototype, ['checkVisibility']],
      [window, ['structuredClone', 'reportError']],
    ]
    for (const [owner, names] of newer) for (const name of names) Reflect.deleteProperty(owner, name)
    // A pattern that looks behind is built as a call, which throws before iOS 16.4.
    window.RegExp = new Proxy(RegExp, {
      apply(make, _this, [pattern, flags]) {
        if (/\(\?<[=!]/.test(pattern)) throw new SyntaxError(pattern)
        return make(pattern, flags)
      },
    })
  })
  await page.reload()
  await signIn(page, accounts.admin)
  await (await openRoute(page, list)).locator('.row').first().waitFor()
})
