import type { Page } from 'playwright-core'
import { expect, onTestFinished, test } from 'vitest'
import { openRoute, signIn } from '../../scripts/phone.mjs'
import { accounts } from '../../standin/accounts.ts'
import { fillBill, openApp, openPhone, scan } from './app.ts'
import { answerOtherwise } from './otherBackend.ts'

/** The app works with backends of other habits, too. */
async function prepare(page: Page) {
  const refused = await answerOtherwise(page)
  onTestFinished(() => expect(refused).toEqual([]))
}

test('a bill is sold and changed, goods are counted, and a customer pays, whatever the backend’s habits', async () => {
  const { page, at } = await openApp({ user: 'admin', route: 'pages/outbound/index/index', prepare })
  const bill = await fillBill({ page, at })
  const sold = at('pages/outbound/checkStorage/checkStorage')
  await bill.getByText('审核', { exact: true }).tap()
  for (const note of ['甲', '乙']) {
    await sold.getByRole('button', { name: '反审核' }).waitFor()
    await sold.getByRole('button', { name: '反审核' }).tap()
    await bill.getByText('草稿', { exact: true }).waitFor()
    await bill.getByLabel('备注').fill(note)
    await bill.getByText('审核', { exact: true }).tap()
  }
  await sold.getByRole('button', { name: '反审核' }).waitFor()

  const counting = await openRoute(page, 'pages/capacity/checkInventory/checkInventory')
  await counting.getByText('每扫一次加一').waitFor()
  for (const [place, goods] of ['HC00001', 'HC00002'].entries()) {
    await scan(page, goods)
    await counting.getByText('实盘 1').nth(place).waitFor()
  }

  const debts = await openRoute(page, 'pages/collection/collection')
  await debts.locator('input:visible').fill('K00001')
  await debts.getByText('搜索').first().tap()
  // Those of others go with the search's answer.
  const debt = debts.locator('article:visible', { hasText: 'K00001' }).filter({ hasText: '城东店' })
  const owed = Number((await debt.locator('.amount').textContent())?.slice(1))
  await debt.getByRole('button', { name: '收欠款' }).tap()
  const bills = at('pages/collection/list')
  await bills.getByRole('button', { name: '全选', disabled: false }).tap()
  await bills.getByRole('button', { name: '结算' }).tap()
  const payment = at('pages/collection/add')
  await payment.getByPlaceholder('请输入本次收款金额').fill('80')
  await payment.getByPlaceholder('选择支付方式').tap()
  await page.getByRole('option', { name: '现金' }).tap()
  await page.getByRole('option').first().waitFor({ state: 'hidden' })
  await payment.getByText('确认结算').tap()
  await debt
    .getByText(`¥${(owed - 80).toFixed(2)}`)
    .first()
    .waitFor()
})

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
  await bill.getByText('审核', { exact: true }).tap()
  const bought = at('pages/storage/checkStorage/checkStorage')
  const number = await bought.getByText(/^RK\d+$/).textContent()

  const tasks = await openRoute(page, `pages/wmsruku/wmsruku?typeIndex=1&entermcode=${number}`)
  await tasks.getByRole('button', { name: '收货', exact: true }).tap()
  const task = at('pages/wmsruku/add')
  await task.getByPlaceholder('请选择收货人').tap()
  await page.getByText('曾国平').last().tap()
  await task.getByRole('button', { name: '生成收货单' }).tap()
  await at('pages/wmsshouhuo/wmsshouhuo').getByRole('button', { name: '收货', exact: true }).tap()
  const receiving = at('pages/wmsshouhuo/add')
  for (const done of [1, 2]) {
    await receiving.getByText(`已收货(${done - 1})`).waitFor()
    await receiving.getByText('0 / 1').first().tap()
    await page.getByLabel('收货数').fill('1')
    await button('确定').tap()
    await receiving.getByText(`已收货(${done})`).waitFor()
  }
  await receiving.getByRole('button', { name: '收货完成' }).tap()
  await at('pages/wmsshangjia/wmsshangjia').getByRole('button', { name: '开始上架' }).waitFor()
})
