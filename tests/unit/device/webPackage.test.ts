import { generateKeyPairSync, webcrypto } from 'node:crypto'
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, beforeEach, expect, test, vi } from 'vitest'
import { installWebPackage, keepWebPackage } from '@/runtime/device/webPackage'
import { storage } from '@/runtime/storage'
import { appVersion } from '@/settings'
import { pack, proofOf } from '../../../scripts/web.mjs'

const makeKey = () =>
  generateKeyPairSync('ec', { namedCurve: 'P-256' }).privateKey.export({ type: 'pkcs8', format: 'pem' }).toString()
const key = makeKey()
const settings = vi.hoisted(() => ({ updateKey: '' }))
vi.mock('@/settings', async (original) => ({
  ...(await original<object>()),
  get updateKey() {
    return settings.updateKey
  },
}))
const phone = vi.hoisted(() => ({ files: {} as Record<string, string>, path: '', kept: '' }))
vi.mock('@capacitor/filesystem', () => ({
  Directory: { Library: 'LIBRARY' },
  Filesystem: {
    writeFile: async ({ path, data }: { path: string; data: string }) =>
      Object.assign(phone.files, { [path]: atob(data) }),
    readdir: async () => ({ files: [{ name: '3.0.0' }, { name: appVersion }] }),
    rmdir: async ({ path }: { path: string }) => Object.assign(phone, { files: { [path]: 'gone' } }),
    getUri: async ({ path }: { path: string }) => ({ uri: `file:///a%20phone/${path}` }),
  },
}))
vi.mock('@capacitor/core', async (original) => ({
  ...(await original<object>()),
  WebView: {
    getServerBasePath: async () => ({ path: 'public' }),
    setServerBasePath: async ({ path }: { path: string }) => (phone.path = path),
    persistServerBasePath: async () => (phone.kept = phone.path),
  },
}))

const folder = mkdtempSync(join(tmpdir(), 'web-'))
writeFileSync(`${folder}/index.html`, '<p>new</p>')
writeFileSync(`${folder}/app.js`, 'start()')
afterAll(() => rmSync(folder, { recursive: true }))

const own = { id: 'com.selwarde.app', version: '99.0.0' }
const arrive = (bytes: Buffer) =>
  vi.stubGlobal('fetch', async () => ({ arrayBuffer: async () => new Uint8Array(bytes).buffer }))
beforeEach(() => {
  vi.stubGlobal('crypto', webcrypto)
  settings.updateKey = proofOf(key)
  Object.assign(phone, { files: {}, path: '', kept: '' })
})

test('code that the firm has signed is put where the phone starts it', async () => {
  arrive(pack(folder, own, key))
  await installWebPackage('file:///new.wgt')
  const home = 'NoCloud/ionic_built_snapshots/99.0.0'
  expect(phone).toEqual({
    files: { [`${home}/index.html`]: '<p>new</p>', [`${home}/app.js`]: 'start()' },
    path: `/a phone/${home}`,
    kept: '',
  })
  expect(storage.get('triedVersion')).toBe('99.0.0')
})

const changed = pack(folder, own, key)
changed[changed.length - 1]! ^= 1
test.each([
  ['was changed on its way', changed, '签名无效'],
  ['somebody else has signed', pack(folder, own, makeKey()), '签名无效'],
  ['is for another app', pack(folder, { ...own, id: 'com.orvessa.app' }, key), '不属于此应用'],
  ['is older than the app', pack(folder, { ...own, version: '1.0.0' }, key), '不是新版本'],
])('code that %s never runs', async (_name, bytes, reason) => {
  arrive(bytes)
  await expect(installWebPackage('file:///new.wgt')).rejects.toThrow(reason)
  expect(phone).toEqual({ files: {}, path: '', kept: '' })
})

test('new code stays once it has started, and the former one goes', async () => {
  phone.path = '/new'
  storage.set('triedVersion', '99.0.0')
  await keepWebPackage()
  expect(phone.kept).toBe('')
  storage.set('triedVersion', appVersion)
  await keepWebPackage()
  expect(phone).toEqual({ kept: '/new', path: '/new', files: { 'NoCloud/ionic_built_snapshots/3.0.0': 'gone' } })
  expect(storage.get('triedVersion')).toBeUndefined()
})
