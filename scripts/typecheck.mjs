// Checks the types of scripts, templates and tests. Nothing imports a page, so a large tree is split: each process
// takes some of the pages and all that they share.
import { spawn } from 'node:child_process'
import { mkdirSync, readdirSync, writeFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'

process.chdir(fileURLToPath(new URL('..', import.meta.url)))
const folder = 'node_modules/.cache/typecheck'
const up = '../../..'
mkdirSync(folder, { recursive: true })

const pages = readdirSync('src/pages', { recursive: true }).filter((file) => file.endsWith('.vue'))
const count = Math.min(4, Math.ceil(pages.length / 100)) || 1

const check = (share) => {
  const config = {
    extends: `${up}/tsconfig.json`,
    compilerOptions: { incremental: true, tsBuildInfoFile: `./${share}.tsbuildinfo` },
    files: pages.filter((_, place) => place % count === share).map((file) => `${up}/src/pages/${file}`),
    include: ['src', ...(share === 0 ? ['standin', 'tests', '*.ts'] : [])].map((part) => `${up}/${part}`),
    exclude: [`${up}/src/pages`],
  }
  writeFileSync(`${folder}/${share}.json`, JSON.stringify(config))
  const command = [
    'node_modules/vue-tsc/bin/vue-tsc.js',
    '--noEmit',
    '--pretty',
    'false',
    '-p',
    `${folder}/${share}.json`,
  ]
  const checker = spawn(process.execPath, command, { stdio: ['ignore', 'pipe', 'inherit'] })
  checker.stdout.setEncoding('utf8')
  let output = ''
  checker.stdout.on('data', (text) => {
    output += text
  })
  return new Promise((resolve) => checker.on('close', (code) => resolve({ code, output })))
}

const results = await Promise.all([...Array(count).keys()].map(check))
// A fault in a shared file is found by each process.
const lines = new Set(results.flatMap(({ output }) => output.trimEnd().split('\n')))
for (const line of lines) if (line) console.log(line)
process.exitCode = results.some(({ code }) => code !== 0) ? 1 : 0
