import { expect, test } from 'vitest'
import { openApp, patience } from './app.ts'

const editor = 'pages/storage/index/index'
const detail = 'pages/storage/checkStorage/checkStorage'

test('goods are bought with their freight, settled, taken back and found again', async () => {
  const { page, at } = await openApp({ user: 'admin', route: editor })
  const bill = at(editor)
  await bill.getByText('请选择供应商').tap()
  await at('pages/user/supplier/supplier').locator('.party').first().tap()
  await bill.getByText('添加商品').tap()
  const picker = at('pages/storage/goodsList/goodsList')
  await picker.locator('.goods').first().tap()
  await page.getByRole('button', { name: '增加' }).tap()
  await page.getByLabel('当前单位进价').fill('120')
  await page.getByRole('button', { name: '确认', exact: true }).tap()
  await picker.getByText('选好了').tap()
  await bill.getByLabel('运费').fill('10')
  await bill.getByPlaceholder('请选择发票类型').tap()
  await page.getByRole('option').first().tap()
  await page.getByRole('option').first().waitFor({ state: 'hidden' })

  await bill.getByText('审核', { exact: true }).dblclick()
  const bought = at(detail)
  await bought.getByText('应付合计：¥250.00').waitFor()
  const number = await bought.getByText(/^RK\d+$/).textContent()
  await bought.getByText('展开').tap()
  expect(await bought.getByText('125.00').count()).toBe(1)
  await bought.getByRole('button', { name: '结算', exact: true }).dblclick()
  await bought.getByRole('button', { name: '反结算' }).waitFor()
  expect(await bought.locator('.foot small').textContent()).toBe('已结算 · 对公转账')
  await bought.getByRole('button', { name: '反结算' }).dblclick()
  await bought.getByRole('button', { name: '反审核' }).waitFor()
  await bought.getByRole('button', { name: '反审核' }).tap()

  await bill.getByText('草稿').waitFor()
  await bill.getByRole('button', { name: '单据列表' }).tap()
  const list = at('pages/storage/list/list')
  await list.getByPlaceholder('订单号').fill(String(number))
  await list.getByText('搜索').tap()
  await expect.poll(() => list.locator('article').count(), patience).toBe(1)
  await list.locator('article').getByText('草稿', { exact: true }).waitFor()
})
