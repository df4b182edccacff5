// Installs what is missing: the packages, and with --browser also Chromium and a Chinese font.
import { execSync, spawnSync } from 'node:child_process'
import { createHash } from 'node:crypto'
import { existsSync, readFileSync, writeFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { findChromium } from './chromium.mjs'

process.chdir(fileURLToPath(new URL('..', import.meta.url)))

const stop = (reason) => {
  console.error(`\n${reason}\n`)
  process.exit(1)
}
const run = (command, env = {}) => {
  console.log(`> ${command}`)
  try {
    execSync(command, { stdio: 'inherit', env: { ...process.env, ...env } })
  } catch {
    stop(`This step failed: ${command}`)
  }
}

const [major, minor] = process.versions.node.split('.').map(Number)
if (major < 20 || (major === 20 && minor < 19))
  stop(`Selwarde needs Node.js 20.19 or newer; this is ${process.versions.node}.`)

// npm ci empties node_modules, so the note is only there after an installation that went through.
const note = 'node_modules/.lock-hash'
const hash = createHash('sha256').update(readFileSync('package-lock.json')).digest('hex')
if (!existsSync(note) || readFileSync(note, 'utf8') !== hash) {
  run('npm ci --no-fund --no-audit')
  writeFileSync(note, hash)
}

if (process.argv.includes('--browser')) {
  const missing = [!findChromium() && 'chromium-headless-shell', !hasChineseFont() && 'fonts-wqy-microhei'].filter(
    Boolean,
  )
  if (missing.length && !process.env.CHROMIUM && isDebianRoot()) {
    run('apt-get update -qq')
    run(`apt-get install -y -qq --no-install-recommends ${missing.join(' ')}`, { DEBIAN_FRONTEND: 'noninteractive' })
  }
  if (!findChromium())
    stop(
      process.env.CHROMIUM
        ? `CHROMIUM names no program that can run: ${process.env.CHROMIUM}`
        : 'A browser is missing. Install Chromium or Chrome, or name one: CHROMIUM=/path/to/chromium',
    )
}

/** Systems without fontconfig bring their own Chinese fonts. */
function hasChineseFont() {
  const fonts = spawnSync('fc-list', [':lang=zh'], { encoding: 'utf8' })
  return process.platform !== 'linux' || Boolean(fonts.stdout?.trim())
}

function isDebianRoot() {
  return (
    process.getuid?.() === 0 &&
    existsSync('/etc/os-release') &&
    /^ID=debian$/m.test(readFileSync('/etc/os-release', 'utf8'))
  )
}
