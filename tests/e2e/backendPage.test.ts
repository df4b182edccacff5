import { readFileSync } from 'node:fs'
import { expect, test } from 'vitest'
import { signIn } from '../../scripts/phone.mjs'
import { accounts } from '../../standin/accounts.ts'
import { openApp } from './app.ts'

test('a backend that answers what its page begins with, and no more, shows a sale', async () => {
  const [, example = ''] = /```json\n([\s\S]*?)```/.exec(readFileSync('docs/backend.md', 'utf8')) ?? []
  const answers = JSON.parse(example)
  const { page, at } = await openApp({
    async prepare(page) {
      await page.route('**/api/**', (route) => {
        const path = new URL(route.request().url()).pathname.replace('/api/', '')
        return route.fulfill({ json: { code: 0, msg: '', data: null, ...answers[path] } })
      })
    },
  })
  await signIn(page, accounts.admin)
  const home = at('pages/index/index')
  await home.getByText('3', { exact: true }).waitFor()
  await home.getByText('销售历史').tap()
  const list = at('pages/outbound/list/list')
  await list.getByText('120.50').waitFor()
  await list.getByText('2026-12-24 18:30:00').waitFor()
  await list.getByText('查看订单').tap()
  await at('pages/outbound/checkStorage/checkStorage').getByText('刹车片').waitFor()
  expect(await at('pages/outbound/checkStorage/checkStorage').innerText()).toContain('应收：¥120.50')
})
