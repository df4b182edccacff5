import type { Page } from 'playwright-core'
import { expect, onTestFinished, test } from 'vitest'
import { openRoute, signIn } from '../../scripts/phone.mjs'
import { accounts } from '../../standin/accounts.ts'
import { openPhone, pause } from './app.ts'
import { answerOtherwise } from './otherBackend.ts'

/** The app works with backends of other habits, too. */
async function prepare(page: Page) {
  const refused = await answerOtherwise(page)
  onTestFinished(() => expect(refused).toEqual([]))
}

test('goods are bought and received line by line, whatever the backend’s habits', async () => {
  const { page, at } = await openPhone({ prepare })
  await signIn(page, accounts.admin, '城西店')
  await page.waitForFunction(() => localStorage.getItem('sysPermissions'))
  const button = (name: string) => page.getByRole('button', { name, exact: true })
  const bill = await openRoute(page, 'pages/storage/index/index')
  await bill.getByText('请选择供应商').tap()
  await at('pages/user/supplier/supplier').locator('.party').first().tap()
  await bill.getByText('添加商品').tap()
  const picker = at('pages/storage/goodsList/goodsList')
  for (const place of [0, 1]) {
    await picker.locator('.goods').nth(place).tap()
    await page.getByLabel('当前单位进价').fill('120')
    await button('确认').tap()
    await page.getByLabel('当前单位进价').waitFor({ state: 'hidden' })
  }
  await picker.getByText('选好了').tap()
  await bill.getByPlaceholder('请选择发票类型').tap()
  await page.getByRole('option').first().tap()
  await page.getByRole('option').first().waitFor({ state: 'hidden' })
  await pause(page)
  await bill.getByText('审核', { exact: true }).tap()
  const bought = at('pages/storage/checkStorage/checkStorage')
  const number = await bought.getByText(/^RK\d+$/).textContent()

  const tasks = await openRoute(page, `pages/wmsruku/wmsruku?typeIndex=1&entermcode=${number}`)
  await tasks.getByRole('button', { name: '收货', exact: true }).tap()
  const task = at('pages/wmsruku/add')
  await task.getByPlaceholder('请选择收货人').tap()
  await page.getByText('曾国平').last().tap()
  await pause(page)
  await task.getByRole('button', { name: '生成收货单' }).tap()
  await at('pages/wmsshouhuo/wmsshouhuo').getByRole('button', { name: '收货', exact: true }).tap()
  const receiving = at('pages/wmsshouhuo/add')
  for (const done of [1, 2]) {
    await receiving.getByText(`已收货(${done - 1})`).waitFor()
    await pause(page)
    await receiving.getByText('0 / 1').first().tap()
    await page.getByLabel('收货数').fill('1')
    await button('确定').tap()
    await receiving.getByText(`已收货(${done})`).waitFor()
  }
  await pause(page)
  await receiving.getByRole('button', { name: '收货完成' }).tap()
  await at('pages/wmsshangjia/wmsshangjia').getByRole('button', { name: '开始上架' }).waitFor()
})
