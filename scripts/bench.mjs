// npm run bench [-- NAME…]
// Measures the production build on a slow processor. Each file of bench/ exports a function that gives rows to print.
import { readdirSync } from 'node:fs'
import { runnerImport } from 'vite'
import { launchBrowser, phone } from './phone.mjs'
import { serveBuild } from './preview.mjs'

const asked = process.argv.slice(2)
const names = readdirSync(new URL('bench', import.meta.url)).map((file) => file.replace(/\.mjs$/, ''))
const { accounts } = (await runnerImport('./standin/accounts.ts')).module
const server = await serveBuild()
const browser = await launchBrowser()
let worlds = 0
/** A phone with an empty storage and a fresh backend. */
const openPhone = async () => {
  const page = await browser.newPage({ ...phone, baseURL: `http://bench${++worlds}.localhost:${server.port}/` })
  page.setDefaultTimeout(30_000)
  return page
}

try {
  for (const name of names.filter((name) => !asked.length || asked.includes(name))) {
    const { default: measure } = await import(`./bench/${name}.mjs`)
    console.log(`\n${name}`)
    for (const { what, figure, aim } of await measure({ openPhone, accounts }))
      console.log(`  ${what.padEnd(46)} ${figure.padStart(9)}   aim ${aim}`)
    // A slowed page keeps a processor busy also when it rests.
    for (const context of browser.contexts()) await context.close()
  }
} finally {
  await browser.close()
  await server.close()
}
