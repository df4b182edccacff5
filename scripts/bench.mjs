// npm run bench [-- NAME…]
// Measures the production build on a slow processor. Each file of bench/ exports a function that gives rows to print. A
// test walks them once, so that none breaks off when pages change.
import { readdirSync } from 'node:fs'
import { runnerImport } from 'vite'
import { likeCheapPhone } from './measure.mjs'
import { closeContext, launchBrowser, newPhone } from './phone.mjs'
import { serveBuild } from './preview.mjs'

const asked = process.argv.slice(2)
const names = readdirSync(new URL('bench', import.meta.url)).map((file) => file.replace(/\.mjs$/, ''))
const { accounts } = (await runnerImport('./standin/accounts.ts')).module
// The stand-in answers, whatever backend `.env.local` names.
process.env.VITE_API_URL = ''
const server = await serveBuild()
const browser = await launchBrowser()
const given = {
  openPhone: () => newPhone(browser, server.port),
  accounts,
  likeCheapPhone,
  /** How often, and of how much: a test makes do with less. */
  many: (count) => count,
}

try {
  for (const name of names.filter((name) => !asked.length || asked.includes(name))) {
    const { default: measure } = await import(`./bench/${name}.mjs`)
    console.log(`\n${name}`)
    for (const { what, figure, aim } of await measure(given))
      console.log(`  ${what.padEnd(46)} ${figure.padStart(9)}   aim ${aim}`)
    // A slowed page keeps a processor busy also when it rests.
    for (const context of browser.contexts()) await closeContext(context)
  }
} finally {
  await browser.close()
  await server.close()
}
