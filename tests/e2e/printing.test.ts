import { expect, test } from 'vitest'
import { linesOf, readPaper } from '../../src/printing/paper.ts'
import { plugInPrinter } from '../../src/runtime/device/fakePrinter.ts'
import { openApp, patience } from './app.ts'

test('a bill is printed twice, though the printer goes away in the middle', async () => {
  const { page, at } = await openApp({ user: 'admin', route: 'pages/outbound/list/list?type=1' })
  await page.evaluate(plugInPrinter)
  await page.evaluate(() => Object.assign(window.printer!, { leavesAfter: 10 }))
  await at('pages/outbound/list/list').getByText('查看订单').first().tap()

  const bill = at('pages/outbound/checkStorage/checkStorage')
  const number = String(await bill.getByText(/^XS\d+$/).textContent())
  await bill.getByRole('button', { name: '更多操作' }).tap()
  await page.getByText('打印', { exact: true }).tap()
  const printers = at('pages/lanya/bleConnect/bleConnect')
  await printers.getByRole('button', { name: '增加' }).tap()
  await printers.getByRole('button', { name: '开始搜索' }).tap()
  await printers.getByText('测试打印机').dblclick()

  await page.getByText(`${number}还有2份没有打印完`).waitFor()
  await bill.waitFor()
  await page.getByText('重新打印').tap()

  const print = async () => linesOf(readPaper(await page.evaluate(() => window.printer!.written.flat())))
  await expect.poll(async () => (await print()).filter((line) => line === `单号：${number}`), patience).toHaveLength(2)
  await expect.poll(async () => (await print()).at(-1), patience).toMatch(/^地址：.+号$/)
  expect((await print()).join('\n')).toMatch(/^ {3}编码 +名称 +数量 +单价 +金额$/m)
})
