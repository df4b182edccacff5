import { expect, test } from 'vitest'
import { signIn } from '../../scripts/phone.mjs'
import { accounts } from '../../standin/accounts.ts'
import { openApp } from './app.ts'

const home = 'pages/index/index'

test('rights whose answer got lost after the sign-in are asked for again, by a tap or by pulling', async () => {
  const { page, at, standin } = await openApp()
  await standin({ calls: { getuserApp: { fault: 'drop', times: 2 } } })
  await signIn(page, accounts.salesman)
  const notice = at(home).getByText('加载失败')
  await notice.waitFor()
  // The notice goes and comes again faster than a test can see.
  const lost = page.waitForEvent('requestfailed')
  await at(home).getByRole('button', { name: '重试' }).tap()
  await lost
  await notice.waitFor()

  const devtools = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', y?: number) =>
    devtools.send('Input.dispatchTouchEvent', { type, touchPoints: y === undefined ? [] : [{ x: 200, y }] })
  await touch('touchStart', 200)
  for (const y of [240, 320, 400, 480]) await touch('touchMove', y)
  await touch('touchEnd')
  await at(home).getByRole('button', { name: '销售待审' }).waitFor()
  expect(await notice.count()).toBe(0)
})

test('work that is done no longer waits on the home page, also after a reload and on a phone that was locked', async () => {
  const { page, at, back } = await openApp({ user: 'admin' })
  const waiting = (count: string | number) =>
    at(home).getByRole('button', { name: new RegExp(`^${count}\\s*销售待审`) })
  const before = Number.parseInt((await waiting('\\d+').textContent()) ?? '', 10)
  await waiting(before).tap()
  await at('pages/outbound/list/list').waitFor()
  const counted = page.waitForResponse(/erphome\/outmTotal/)
  await page.reload()
  await counted
  /** What a colleague does meanwhile. */
  const call = (path: string, body?: string) =>
    page.evaluate(
      async ([path, body]) => {
        const headers = { token: JSON.parse(localStorage.getItem('Token') ?? ''), 'Content-Type': 'application/json' }
        return (await fetch(`/api/outm/${path}`, { method: body ? 'POST' : 'GET', headers, body })).json()
      },
      [path, body] as const,
    )
  const bill = JSON.stringify((await call('page?approval=0&size=1')).data.records[0])
  await call('checkBill', bill)
  await back()
  await waiting(before - 1).waitFor()

  // The phone is locked, and comes back.
  const setHidden = (hidden: boolean) =>
    page.evaluate((hidden) => {
      Object.defineProperty(document, 'hidden', { configurable: true, value: hidden })
      document.dispatchEvent(new Event('visibilitychange'))
    }, hidden)
  await setHidden(true)
  await call('unCheckBill', bill)
  await setHidden(false)
  await waiting(before).waitFor()
})
