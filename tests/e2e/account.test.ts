import { expect, test } from 'vitest'
import { openRoute, signIn } from '../../scripts/phone.mjs'
import { accounts } from '../../standin/accounts.ts'
import { isFree, openApp, patience } from './app.ts'

const home = 'pages/index/index'

test('messages lead to what they are about and then no longer count as new; a lost answer leaves no doubt', async () => {
  const { page, at, back, standin } = await openApp({ user: 'admin' })
  await at(home).getByRole('button', { name: '我的' }).tap()
  const bell = (unread: string) => at(home).getByRole('button', { name: '消息' }).getByText(unread, { exact: true })
  await bell('8').tap()
  const list = at('pages/user/message/list')
  await list.getByText('小程序客户申请通知').first().tap()
  await at('pages/user/message/detail').getByText('去查看').tap()
  await at('pages/user/customer/customer')
    .getByRole('tab', { name: /待审核/, selected: true })
    .waitFor()
  await back()
  await back()
  await back()
  await bell('7').tap()

  await standin({ calls: { messageDetailAppBatchReader: { fault: 'drop', times: 1 } } })
  await page.getByRole('button', { name: '全部标记已读' }).tap()
  await page.getByRole('button', { name: '确认' }).tap()
  await list.locator('.unread').first().waitFor({ state: 'detached' })
  await back()
  // The other tab still has one.
  await bell('1').waitFor()
})

test('training videos play one at a time, and each view counts once', async () => {
  const { at } = await openApp({ user: 'salesman', route: 'pages/frequency/frequency' })
  const library = at('pages/frequency/frequency')
  await library.getByRole('tab', { name: '新手入门' }).tap()
  const cards = library.locator('article')
  await expect.poll(() => cards.count(), patience).toBe(3)
  const views = async () => Number((await cards.first().locator('footer').innerText()).match(/\d+/)?.[0])
  const before = await views()
  const play = (place: number) =>
    cards
      .nth(place)
      .locator('video')
      .evaluate((video: HTMLVideoElement) => video.play())
  for (const place of [0, 1, 0]) await play(place)
  expect(
    await library.locator('video').evaluateAll((all) => all.map((one) => (one as HTMLVideoElement).paused)),
  ).toEqual([false, true, true])
  await expect.poll(views, patience).toBe(before + 1)
})

test('a changed password counts at once, also when the answer got lost', async () => {
  const { page, at, standin } = await openApp({ user: 'salesman', route: 'pages/user/info/password' })
  const form = at('pages/user/info/password')
  await form.getByPlaceholder('请填写当前密码').fill(accounts.salesman.password)
  for (const place of [0, 1]) await form.getByPlaceholder('请填写新密码').nth(place).fill('abc123')
  // Neither the change is answered, nor the question whether it has happened.
  await standin({ calls: { userChangePassword: { fault: 'drop', times: 2 } } })
  await page.getByRole('button', { name: '保存' }).tap()
  await page.getByText('保存可能已成功').waitFor()
  await isFree(form)
  await page.getByRole('button', { name: '保存' }).tap()
  await page.getByText('密码修改成功，请重新登入！').waitFor()
  await page.getByRole('button', { name: '确认' }).tap()
  await at('pages/login/login').waitFor()
  await signIn(page, { ...accounts.salesman, password: 'abc123' })
})

test('what the shop and its user have set holds at once, also when the answer got lost; colleagues have it from home', async () => {
  const { page, at, back, standin } = await openApp({ user: 'admin', route: 'pages/outbound/list/list' })
  const colleague = await openApp({ user: 'salesman', route: 'pages/outbound/list/list', beside: page })
  const amount = at('pages/outbound/list/list').locator('.amount').first()
  expect(await amount.innerText()).toMatch(/\.\d\d$/)
  await openRoute(page, 'pages/user/set/set')
  const parameters = at('pages/user/set/set')
  await parameters.getByLabel('价格小数位').fill('３')
  await parameters.getByRole('tab', { name: '个人' }).tap()
  await parameters.getByRole('radio', { name: '全部商品' }).tap()
  await standin({ calls: { updateSystemParameter: { fault: 'drop', times: 1 } } })
  await page.getByRole('button', { name: '保存' }).tap()
  await page.getByText('保存成功！').waitFor()
  await back()
  await expect.poll(() => amount.innerText(), patience).toMatch(/\.\d\d\d$/)
  expect(await page.evaluate(() => JSON.parse(localStorage.getItem('userSystemList') ?? ''))).toMatchObject({
    userInmCommodityOrientation: '0',
  })

  await colleague.back()
  await colleague.at(home).waitFor()
  const settings = () => colleague.page.evaluate(() => JSON.parse(localStorage.getItem('systemList') ?? ''))
  await expect.poll(settings, patience).toMatchObject({ SysPriceDecimalPlaces: '3' })
})
