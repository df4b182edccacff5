import { mkdtemp, rm } from 'node:fs/promises'
import type { AddressInfo } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { createServer } from 'vite'
import { expect, onTestFinished, test } from 'vitest'

/** What `npm start` shows to everybody in the same network. */
async function start(backend: string) {
  const { VITE_API_URL } = process.env
  process.env.VITE_API_URL = backend
  const cacheDir = await mkdtemp(join(tmpdir(), 'development-'))
  const server = await createServer({ logLevel: 'silent', cacheDir, server: { port: 0, host: '127.0.0.1' } })
  process.env.VITE_API_URL = VITE_API_URL ?? ''
  await server.listen()
  onTestFinished(async () => {
    await server.close()
    await rm(cacheDir, { recursive: true })
  })
  const { port } = server.httpServer!.address() as AddressInfo
  return async (path: string, method = 'GET') => (await fetch(`http://127.0.0.1:${port}/${path}`, { method })).status
}

test('the development server hands out the app and nothing that lies beside it, and starts no program', async () => {
  const ask = await start('')
  for (const path of ['', 'src/main.ts', 'package.json', 'native/editions/ferrow/logo.png', 'api/standin'])
    expect([path, await ask(path)]).toEqual([path, 200])
  const closed = [
    'package-lock.json',
    'scripts/web.mjs',
    'standin/accounts.ts?raw',
    '__open-in-editor?file=src/main.ts',
  ]
  for (const path of closed) expect([path, await ask(path)]).toEqual([path, 403])
})

test('with a real backend there is no stand-in, where strangers could upload a page that reads its logins', async () => {
  const ask = await start('https://backend.example/api')
  expect([await ask(''), await ask('api/standin', 'POST'), await ask('gateway/x', 'POST')]).toEqual([200, 404, 404])
})
