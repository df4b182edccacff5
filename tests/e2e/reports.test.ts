import { expect, test } from 'vitest'
import { openApp, patience } from './app.ts'

const report = 'pages/report/sell/index'
const figure = (text: string, label: string) => Number(new RegExp(`${label}\\s*(-?[\\d.]+)`).exec(text)?.[1])

test('sales are summed up by customer, and a sum leads to its bills and their lines', async () => {
  const { page, at, back } = await openApp({ user: 'admin', route: report })
  const sales = at(report)
  await sales.locator('article').first().waitFor()
  await sales.getByRole('tab', { name: '月' }).tap()
  await sales.getByRole('button', { name: '销售查询-销售明细' }).tap()
  await page.getByText('按客户汇总').tap()
  await sales.getByRole('button', { name: '销售查询-按客户汇总' }).waitFor()
  const customer = sales.locator('article').first()
  const name = await customer.locator('strong').innerText()
  const sum = figure(await customer.innerText(), '销售金额')
  expect(sum).toBeGreaterThan(0)

  await customer.tap()
  const bills = at(report).filter({ has: page.getByRole('heading', { name }) })
  await expect.poll(async () => figure(await bills.innerText(), '应收金额'), patience).toBe(sum)
  const bill = bills.locator('article').first()
  await bill.tap()
  await bill.getByText('销售单价').first().waitFor()

  await back()
  await sales.getByRole('button', { name: '筛选' }).tap()
  const filter = at('pages/report/screen')
  await filter.getByPlaceholder('请输入客户名称').fill(name)
  await filter.getByRole('button', { name: '筛选' }).tap()
  await expect.poll(() => sales.locator('article').count(), patience).toBe(1)
  await expect
    .poll(async () => figure(await sales.locator('.sums').innerText(), '销售金额\\(元\\)'), patience)
    .toBe(sum)
})

test('a bill of another shop opens with its goods', async () => {
  const { page, at } = await openApp({ user: 'admin', route: report })
  const sales = at(report)
  await sales.locator('article').first().waitFor()
  await sales.getByRole('tab', { name: '月' }).tap()
  await sales.getByRole('button', { name: '销售查询-销售明细' }).tap()
  await page.getByText('按门店汇总').tap()
  await sales.locator('article', { hasText: '城西店' }).tap()
  const bills = at(report).filter({ has: page.getByRole('heading', { name: '城西店' }) })
  await bills.locator('article').first().tap()
  await bills.locator('article').first().getByText('销售单价').first().waitFor()
})

test('the daily report opens on the day of a message, and says when it could not be had', async () => {
  const { page, at, standin } = await openApp({ user: 'admin', route: 'pages/daily/daily?date=2024-1-5 18:00:00' })
  const daily = at('pages/daily/daily')
  await daily.getByText('2024-1-5').waitFor()
  await daily.getByText('营业收入合计¥0.00').waitFor()
  await standin({ calls: { dailyReport: { fault: 'refuse', msg: '报表生成中', times: 1 } } })
  await daily.getByRole('button', { name: '自定义查询' }).tap()
  await page.getByText('营业月报').tap()
  await daily.getByText('报表生成中').waitFor()
  await daily.getByText('点击重试').tap()
  await expect.poll(async () => figure(await daily.innerText(), '营业收入合计\\s*¥'), patience).toBeGreaterThan(0)
  await expect
    .poll(
      () => daily.locator('canvas').evaluate((canvas) => (canvas as HTMLCanvasElement).toDataURL().length),
      patience,
    )
    .toBeGreaterThan(5000)
  await daily.getByText(/^截至\d{4}-\d\d-\d\d$/).waitFor()
})
