import { expect, test } from 'vitest'
import { openApp, patience } from './app.ts'

/** Two people at work on the same record. */
async function openBoth(route: string, open: string) {
  const mine = await openApp({ user: 'admin', route })
  const other = await openApp({ user: 'admin', route, beside: mine.page })
  for (const { at } of [mine, other]) await at(route.split('?')[0]!).getByText(open).first().tap()
  return [mine, other] as const
}
const editor = 'pages/outbound/index/index'
const detail = 'pages/outbound/checkStorage/checkStorage'

test('who checks a sale that a colleague has changed is shown what it comes to, and books both people’s work', async () => {
  const [mine, other] = await openBoth('pages/outbound/list/list?type=0', '查看订单')
  const [bill, theirs] = [mine.at(editor), other.at(editor)]
  await bill.getByLabel('备注').fill('周五前送到')
  await theirs.locator('.line').first().tap()
  await other.page.getByRole('button', { name: '增加' }).tap()
  await other.page.getByRole('button', { name: '确定', exact: true }).tap()
  await theirs.getByText('草稿', { exact: true }).tap()
  await other.page.getByText('修改成功').waitFor()
  const sum = String(await theirs.locator('.sum .amount').textContent())

  await bill.getByText('审核', { exact: true }).tap()
  await mine.page.getByText('同事刚改过').waitFor()
  await mine.page.locator('.van-dialog', { hasText: `→ ${sum}` }).waitFor()
  await mine.page.getByRole('button', { name: '仍要审核' }).tap()
  await mine.at(detail).getByText(sum).first().waitFor()
  await expect.poll(() => mine.at(detail).getByPlaceholder('备注').inputValue(), patience).toBe('周五前送到')
})

test('a sale is settled on the terms that a colleague has agreed on, once they were seen', async () => {
  const [mine, other] = await openBoth('pages/outbound/list/list?type=1', '查看订单')
  const settle = mine.at(detail).getByRole('button', { name: '结算', exact: true })
  await settle.waitFor()
  await other.at(detail).getByRole('button', { name: '反审核' }).tap()
  const bill = other.at(editor)
  const paid = String(await bill.getByLabel('支付方式').inputValue())
  const terms = paid === '现金' ? '月结' : '现金'
  await bill.getByLabel('支付方式').tap()
  await other.page.getByRole('option', { name: terms, exact: true }).tap()
  await other.page.getByRole('option').first().waitFor({ state: 'hidden' })
  await bill.getByText('审核', { exact: true }).tap()
  await other.at(detail).getByRole('button', { name: '反审核' }).waitFor()

  await settle.tap()
  await mine.page.getByText(`支付方式：${paid} → ${terms}`).waitFor()
  await mine.page.getByRole('button', { name: '先核对' }).tap()
  await expect.poll(() => mine.at(detail).getByLabel('支付方式').inputValue(), patience).toBe(terms)
  await settle.tap()
  await mine.at(detail).getByRole('button', { name: '反结算' }).waitFor()
})

test.each([
  { state: 1, back: '反审核', step: '结算' },
  { state: 2, back: '反结算', step: '反结算' },
])(
  'a list no longer shows a bill under its state once a colleague’s $back was noticed',
  async ({ state, back, step }) => {
    const [mine, other] = await openBoth(`pages/outbound/list/list?type=${state}`, '查看订单')
    const list = mine.at('pages/outbound/list/list')
    const number = String(
      await mine
        .at(detail)
        .getByText(/^XS\d+$/)
        .textContent(),
    )
    await other.at(detail).getByRole('button', { name: back }).tap()
    await other.at(detail).getByRole('button', { name: back }).waitFor({ state: 'hidden' })

    await mine.at(detail).getByRole('button', { name: step, exact: true }).tap()
    await mine.page.getByText('单据已被处理').waitFor()
    await mine.back()
    await list.waitFor()
    await list.getByText(number).waitFor({ state: 'hidden' })
    await list.getByText('查看订单').first().waitFor()
  },
)

test('what was typed on an expense that a colleague has checked is shown once more, to be copied', async () => {
  const [mine, other] = await openBoth('pages/capacity/otheRexpend/history/history', '草稿')
  const draft = 'pages/capacity/otheRexpend/otheRexpend'
  for (const { at } of [mine, other]) {
    const list = at('pages/capacity/otheRexpend/history/history')
    if (await list.isVisible()) await list.getByText('查看详情').first().tap()
  }
  await mine.at(draft).getByLabel('备注').fill('发票在前台')
  await other.at(draft).getByText('审核', { exact: true }).tap()
  const checked = other.at('pages/capacity/otheRexpend/details/details')
  await checked.getByRole('button', { name: '反审核' }).waitFor()

  await mine.at(draft).getByText('草稿', { exact: true }).tap()
  await mine.page.getByText('备注：发票在前台').waitFor()
  await mine.page.getByRole('button', { name: '知道了' }).tap()
  await mine.at(draft).getByRole('button', { name: '查看详情' }).waitFor()
})
