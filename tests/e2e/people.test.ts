import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { openApp, patience } from './app.ts'

const customers = 'pages/user/customer/customer'
const customerForm = 'pages/user/customer/add/add'

/** A stored record; figures come back as texts. */
async function stored(page: Page, address: string) {
  const text = await page.evaluate(async (address) => {
    const headers = { token: JSON.parse(localStorage.getItem('Token') ?? '""') }
    return (await fetch(`/api/${address}`, { headers })).text()
  }, address)
  return JSON.parse(text, (_key, value) => (typeof value === 'number' ? String(value) : value)).data
}

test.each([
  ['customer', 'customerm?customercode=K00005', '请输入固定电话', 'phone'],
  ['supplier', 'customerm/getSupplier?customercode=G0002', '请输入固定电话', 'phone'],
  ['staffRecord', 'user?usercode=Y002', '请输入员工名称', 'username'],
])(
  'an edit of a %s keeps what the form doesn’t show, and asks before it is left',
  async (kind, address, hint, field) => {
    const route = `pages/user/${kind}/add/add`
    const { page, at, back } = await openApp({ user: 'admin', route: `${route}?code=${address.split('=')[1]}` })
    const before = await stored(page, address)
    const form = at(route)
    await form.getByPlaceholder(hint).fill('020-1234567')
    await back()
    await page.getByText('是否退出当前编辑').waitFor()
    await page.getByRole('button', { name: '继续编辑' }).tap()
    await form.getByRole('button', { name: '修改', exact: true }).tap()
    await page.getByText('修改成功').waitFor()
    expect(await stored(page, address)).toMatchObject({ ...before, [field]: '020-1234567' })
  },
)

test('a registration is corrected, approved and gone from the queue', async () => {
  const { at } = await openApp({ user: 'admin', route: `${customers}?index=1` })
  const list = at(customers)
  const waiting = list.getByRole('tab', { name: '待审核' })
  await list.locator('.party').first().waitFor()
  const before = Number((await waiting.textContent())?.match(/\d+/)?.[0])
  await list.locator('.party').first().tap()
  const review = at('pages/capacity/enquiry/supply')
  await review.getByText('编辑').tap()
  await review.getByLabel('联系人').fill('新联系人')
  await review.getByText('取消').tap()
  expect(await review.getByLabel('联系人').inputValue()).not.toBe('新联系人')
  await review.getByText('确认审核').tap()
  await list.getByText(`待审核(${before - 1})`).waitFor()
})

test('who may not see phone numbers doesn’t find them in the record, either', async () => {
  const { at } = await openApp({ user: 'salesman', route: `${customerForm}?code=K00002` })
  await at(customerForm).getByText('开票详情').tap()
  const fields = at(customerForm).locator('input, textarea')
  const numbers = () =>
    fields.evaluateAll((inputs) =>
      inputs.map((input) => (input as HTMLInputElement).value).filter((text) => /^1\d{2}.{4}\d{4}$/.test(text)),
    )
  // The customer's own, on the invoices, and for deliveries.
  await expect.poll(numbers, patience).toEqual(Array(3).fill(expect.stringContaining('****')))
})

test('a staff member whose sheet was closed stays selected until the next tap', async () => {
  const staff = 'pages/user/staffRecord/staffRecord'
  const { page, at } = await openApp({ user: 'admin', route: staff })
  const card = at(staff).locator('.party').first()
  await card.getByRole('button', { name: '更多操作' }).tap()
  await page.getByRole('button', { name: '取消' }).tap()
  await card.getByText('岗位角色').tap()
  expect(await at(staff).locator('.selected').count()).toBe(0)
  await card.getByText('岗位角色').tap()
  await at('pages/user/staffRecord/add/add').waitFor()
})

test('a typed password takes the place of the one proposed from the phone number', async () => {
  const form = 'pages/user/staffRecord/add/add'
  const { page, at } = await openApp({ user: 'admin', route: form })
  const phone = at(form).getByPlaceholder('请输入手机号')
  const password = at(form).getByPlaceholder('请输入密码')
  for (const next of [() => password.tap(), () => phone.press('Enter')]) {
    await phone.fill('13712345678')
    await next()
    await expect.poll(() => password.inputValue(), patience).toBe('12345678')
    await page.keyboard.type('Abc12345')
    expect(await password.inputValue()).toBe('Abc12345')
    await password.fill('')
  }
})

test('the staff of another shop are found, those who work only there, too', async () => {
  const staff = 'pages/user/staffRecord/staffRecord'
  const { page, at } = await openApp({ user: 'admin', route: staff })
  await at(staff).getByText('江海涛').waitFor({ state: 'detached' })
  await at(staff).getByRole('button', { name: '筛选' }).tap()
  const filter = at('pages/user/staffRecord/screen/screen')
  await filter.getByPlaceholder(/门店/).tap()
  await page.getByText('城西店').tap()
  await expect.poll(() => filter.getByPlaceholder(/门店/).inputValue(), patience).toBe('城西店')
  await filter.getByText('筛选', { exact: true }).last().tap()
  await at(staff).getByText('江海涛').waitFor()
})
