// Everything that must hold before a change lands. The end-to-end tests also make the production build.
import { spawn } from 'node:child_process'
import { fileURLToPath } from 'node:url'

process.chdir(fileURLToPath(new URL('..', import.meta.url)))

/** Runs a program of node_modules, or a script of ours. Gives whether it went well, and what it printed. */
const run = (file, args = [], stdio = 'pipe') => {
  const child = spawn(process.execPath, [file, ...args], { stdio: ['ignore', stdio, stdio] })
  let output = ''
  for (const stream of [child.stdout, child.stderr])
    stream?.setEncoding('utf8').on('data', (text) => {
      output += text
    })
  return new Promise((resolve) => child.on('close', (code) => resolve({ ok: code === 0, output })))
}

const checks = await Promise.all(
  Object.entries({
    Types: run('scripts/typecheck.mjs'),
    Lint: run('node_modules/@biomejs/biome/bin/biome', ['check', '--error-on-warnings']),
  }).map(async ([name, running]) => ({ name, ...(await running) })),
)
for (const { name, ok, output } of checks) console.log(ok ? `${name}: fine` : `${name}:\n${output}`)

const tests = await run('node_modules/vitest/vitest.mjs', ['run', ...process.argv.slice(2)], 'inherit')
const failed = checks.filter(({ ok }) => !ok).map(({ name }) => name)
if (failed.length) console.log(`\nFailed above: ${failed.join(', ')}`)
process.exitCode = tests.ok && !failed.length ? 0 : 1
