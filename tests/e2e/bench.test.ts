import { readdirSync } from 'node:fs'
import { afterAll, expect, inject, test } from 'vitest'
import { closeContext, launchBrowser, newPhone } from '../../scripts/phone.mjs'
import { accounts } from '../../standin/accounts.ts'

const roads = new URL('../../scripts/bench/', import.meta.url)
const browser = launchBrowser()
afterAll(async () => {
  const opened = await browser
  for (const context of opened.contexts()) await closeContext(context)
  await opened.close()
})

/** Once, with little and at full speed: how long it takes is for the bench to judge. */
const given = {
  openPhone: async () => newPhone(await browser, inject('port')),
  accounts,
  likeCheapPhone: async () => {},
  many: (count: number) => Math.ceil(count / 100),
}

test.concurrent.each(readdirSync(roads))('what bench/%s measures is still there', async (file) => {
  const { default: measure } = await import(new URL(file, roads).href)
  const rows: { figure: string }[] = await measure(given)
  expect(rows.map(({ figure }) => Number.parseFloat(figure))).not.toContain(Number.NaN)
})
