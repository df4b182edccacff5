import { expect, test } from 'vitest'
import { openRoute } from '../../scripts/phone.mjs'
import { openApp, patience, scan } from './app.ts'

const own = 'pages/order/sell'
const form = 'pages/order/shelves'
const bins = 'pages/order/entrepot'

test('a person puts a part up with pictures, a video, a car and a new bin; it is saved once though the answer is lost', async () => {
  const { page, at, standin } = await openApp({ user: 'person', route: own })
  await at(own).locator('.record').first().waitFor()
  // Some backends answer rows with no more than their list shows.
  const shown = ['id', 'itemName', 'photo', 'price', 'itemPlace', 'itemCondition', 'quality']
  await page.route('**/api/shopapi/item/getItemPage', async (route) => {
    const url = new URL(route.request().url())
    const headers = { ...route.request().headers(), host: url.host }
    // Only browsers find the names below localhost.
    url.hostname = '127.0.0.1'
    const response = await route.fetch({ url: url.href, headers })
    const reply = await response.json()
    reply.data.records = reply.data.records.map((row: object) =>
      Object.fromEntries(Object.entries(row).filter(([field]) => shown.includes(field))),
    )
    await route.fulfill({ response, json: reply })
  })
  await at(own).getByRole('button', { name: '我要上架' }).tap()
  await at(form).getByText('请选择车型或扫描车架号').tap()
  await page.getByRole('button', { name: '奥迪' }).tap()
  await page.getByText('跳过').tap()
  await at(form).getByText('分类').tap()
  await page.getByPlaceholder('请输入搜索关键字').fill('减震器')
  await page.getByRole('option', { name: '减震器' }).waitFor()
  await page.getByRole('button', { name: '确认' }).tap()
  await at(form).getByPlaceholder('请输入配件名称').fill('拆车减震器')
  const number = at(form).getByPlaceholder('请输入OE号')
  await number.tap()
  await scan(page, '1K0413031', 20)
  await expect.poll(() => number.inputValue(), patience).toBe('1K0413031')

  // The shelf grows while a bin is looked for. What isn't saved yet doesn't go with the choice of another bin.
  await at(form).getByPlaceholder('请选择库位').tap()
  await at(bins).getByRole('button', { name: '编辑', exact: true }).tap()
  await at(bins).getByRole('button', { name: '新建一列' }).tap()
  await at(bins).getByRole('button', { name: '返回' }).tap()
  await at(bins).getByText('A-1-1').tap()
  await page.getByText('新增的仓位还没有保存').waitFor()
  await page.getByRole('button', { name: '返回' }).last().tap()
  await at(bins).getByRole('button', { name: '保存' }).tap()
  await page.getByText('保存成功！').waitFor()
  await at(bins).getByText('A-2-7').tap()

  for (const label of ['德国', '维修过', '拆车']) await at(form).getByRole('radio', { name: label }).tap()
  for (const [price, ends] of [
    ['99', '取消'],
    ['168.5', '保存'],
  ] as const) {
    expect(await at(form).getByPlaceholder('请填写销售价格').inputValue()).toBe('')
    await at(form).getByPlaceholder('请填写销售价格').tap()
    await page.getByPlaceholder('请输入商品价格').fill(price)
    await page.getByRole('dialog').getByRole('button', { name: ends }).tap()
    await page.getByPlaceholder('请输入商品价格').waitFor({ state: 'hidden' })
  }
  async function add(kind: string, mimeType: string, buffer: Buffer) {
    const chooser = page.waitForEvent('filechooser')
    await at(form)
      .getByRole('button', { name: `添加${kind}` })
      .tap()
    await (await chooser).setFiles({ name: `part.${mimeType.split('/')[1]}`, mimeType, buffer })
    await at(form)
      .getByRole('button', { name: `查看${kind}1` })
      .waitFor()
  }
  await add('图片', 'image/png', await page.screenshot())
  await add('视频', 'video/mp4', Buffer.from('video'))

  await standin({ calls: { shopapiitemSave: { fault: 'drop', times: 1 } } })
  await at(form).getByRole('button', { name: '保存' }).tap()
  await at(own).getByRole('tab', { name: '草稿', selected: true }).waitFor()
  const part = at(own).locator('.record', { hasText: '拆车减震器' })
  await part.waitFor()
  expect(await part.count()).toBe(1)

  // What was saved comes back, and goes on sale once the marketplace has looked at it.
  await part.getByRole('button', { name: '更多操作' }).tap()
  await page.getByRole('button', { name: '编辑', exact: true }).last().tap()
  await at(form).getByText('奥迪').waitFor()
  await expect.poll(() => at(form).getByPlaceholder('请选择库位').inputValue(), patience).toBe('A-2-7')
  await expect.poll(() => at(form).getByPlaceholder('请填写销售价格').inputValue(), patience).toBe('168.5')
  await at(form).getByRole('button', { name: '查看视频1' }).waitFor()
  await at(form).getByRole('button', { name: '返回' }).tap()
  await standin({ ships: true })
  await part.getByRole('button', { name: '提交审核' }).tap()
  await page.getByRole('button', { name: '确认' }).tap()
  await page.getByText('审核中，请稍后！').waitFor()
  await at(own).getByRole('tab', { name: '在卖' }).tap()
  await expect.poll(() => part.count(), patience).toBe(1)
})

test('a small record of which no answer was seen is there once, also when the app was loaded again meanwhile', async () => {
  const { page, at, standin } = await openApp({ user: 'person', route: 'pages/mallMenu/express' })
  await at('pages/mallMenu/express').getByRole('button', { name: '添加快递公司' }).tap()
  const form = at('pages/mallMenu/expressAdd')
  await form.getByPlaceholder('请填写快递公司').fill('韵速快运')
  await standin({ calls: { userLogisticsSave: { fault: 'drop', times: 1 }, userLogisticsPage: { fault: 'break' } } })
  const asked = page.waitForResponse((response) => response.url().includes('userLogistics/page'))
  await form.getByRole('button', { name: '提交' }).tap()
  await asked

  await page.reload()
  await standin()
  await form.getByRole('button', { name: '提交' }).tap()
  await page.getByText('提交成功！').waitFor()
  await openRoute(page, 'pages/mallMenu/express')
  await at('pages/mallMenu/express').getByText('韵速快运').first().waitFor()
  expect(await at('pages/mallMenu/express').getByText('韵速快运').count()).toBe(1)
})
