import { expect, test } from 'vitest'
import { signIn } from '../../scripts/phone.mjs'
import { accounts } from '../../standin/accounts.ts'
import { hold, openApp, openPhone } from './app.ts'

const home = 'pages/index/index'
const search = 'pages/search/search'

test('one word on the home page finds functions, goods, stock, customers and suppliers; the last words are at hand', async () => {
  const { page, at, back } = await openApp({ user: 'admin' })
  await at(home).getByText('搜索商品、客户、功能').tap()
  await at(search).waitFor()
  // The field is ready to be typed in.
  await page.waitForFunction(() => document.activeElement?.matches('input[type=search]'))
  await page.keyboard.type('客户')
  await at(search).getByRole('button', { name: '客户档案' }).tap()
  await at('pages/user/customer/customer').waitFor()
  await back()

  const field = at(search).getByRole('searchbox')
  await field.fill('欠款')
  await at(search).getByRole('button', { name: '客户对账' }).waitFor()
  await field.fill('刹车')
  await field.press('Enter')
  await at(search).locator('.goods', { hasText: '刹车' }).first().waitFor()
  await at(search)
    .getByRole('tab', { name: /库存汇总\([1-9]/ })
    .tap()
  await at(search).locator('.stock', { hasText: '刹车' }).first().tap()
  await at('pages/inventory/details2/details').getByText('刹车').first().waitFor()
  await back()

  await field.fill('顺达')
  await field.press('Enter')
  // No goods are called so: the first tab that found something opens by itself.
  await at(search).locator('.party', { hasText: '顺达' }).first().waitFor()
  await at(search)
    .getByRole('tab', { name: /供应商\([1-9]/ })
    .tap()
  await at(search).locator('.party', { hasText: '顺达' }).first().waitFor()
  await at(search)
    .getByRole('tab', { name: /客户档案\([1-9]/ })
    .tap()
  await at(search).locator('.party', { hasText: '顺达' }).first().tap()
  await at('pages/user/customer/add/add').waitFor()
  await back()

  await field.fill('')
  expect(await at(search).locator('.word .cut').allTextContents()).toEqual(['顺达', '刹车'])
  await at(search).getByRole('button', { name: '刹车' }).tap()
  await at(search)
    .getByRole('tab', { name: /商品属性\([1-9]/ })
    .waitFor()
})

test('whoever searches before the rights have come finds everything all the same', async () => {
  const { page, at } = await openPhone()
  const open = await hold(page, '**/getuser/app*')
  await signIn(page, accounts.admin)
  await at(home).getByText('搜索商品、客户、功能').tap()
  await at(search).getByRole('searchbox').fill('刹车')
  await at(search).getByRole('searchbox').press('Enter')
  await at(search).locator('.stock', { hasText: '刹车' }).first().waitFor()
  open()
  await at(search).locator('.goods', { hasText: '刹车' }).first().waitFor()
})

test('a search that finds nothing says so and can be given up; a code that is scanned on the home page is looked for', async () => {
  const { page, at, back } = await openApp({ user: 'admin', route: 'pages/outbound/list/list' })
  const list = at('pages/outbound/list/list')
  const field = list.getByRole('searchbox')
  // The same word right after would be a second tap.
  for (const [giveUp, word] of [
    ['清除搜索', '没有的'],
    ['清空', '也没有'],
  ] as const) {
    await field.fill(word)
    await list.getByRole('button', { name: '搜索', exact: true }).tap()
    await list.getByText(`没有找到“${word}”`).waitFor()
    await list.getByRole('button', { name: giveUp }).tap()
    await list.locator('.record').first().waitFor()
    expect(await field.inputValue()).toBe('')
  }
  await back()

  await at(home).getByRole('button', { name: '扫一扫' }).tap()
  await page.locator('.van-popup input').fill('6901234567892')
  await page.keyboard.press('Enter')
  await at(search)
    .getByRole('tab', { name: /库存汇总\(0\)/ })
    .waitFor()
  expect(await at(search).getByRole('searchbox').inputValue()).toBe('6901234567892')
  await at(search).getByText('没有找到“6901234567892”').waitFor()
})
