/**
 * Packs the app's own code for phones that have the app already: they fetch it instead of a whole new package, and go on
 * with it. It is signed with update.pem, which is made with the first one; `VITE_UPDATE_KEY` lets phones prove that.
 */
import { createPublicKey, generateKeyPairSync, sign } from 'node:crypto'
import { existsSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs'
import { pathToFileURL } from 'node:url'

/**
 * A signature, a line that says what follows, and the files one after the other.
 * @param {string} folder
 * @param {{ id: string, version: string }} app
 * @param {string} key
 */
export function pack(folder, { id, version }, key) {
  const paths = readdirSync(folder, { encoding: 'utf8', recursive: true })
    .map((path) => path.replaceAll('\\', '/'))
    .filter((path) => statSync(`${folder}/${path}`).isFile())
  const files = paths.map((path) => ({ path, bytes: readFileSync(`${folder}/${path}`) }))
  const head = { id, version, files: files.map(({ path, bytes }) => ({ path, size: bytes.length })) }
  const content = Buffer.concat([Buffer.from(`${JSON.stringify(head)}\n`), ...files.map(({ bytes }) => bytes)])
  return Buffer.concat([sign('sha256', content, { key, dsaEncoding: 'ieee-p1363' }), content])
}
/** How the settings name the key that proves a signature. */
export const proofOf = (/** @type {string} */ key) =>
  createPublicKey(key).export({ type: 'spki', format: 'der' }).toString('base64')

async function main() {
  const { build, runnerImport } = await import('vite')
  const { edition, settings } = (await runnerImport('./scripts/edition.ts')).module.readPackageEdition()
  const { version } = JSON.parse(readFileSync('package.json', 'utf8'))
  if (!existsSync('update.pem')) {
    const { privateKey } = generateKeyPairSync('ec', { namedCurve: 'P-256' })
    writeFileSync('update.pem', privateKey.export({ type: 'pkcs8', format: 'pem' }), { mode: 0o600 })
  }
  const key = readFileSync('update.pem', 'utf8')
  const proof = proofOf(key)
  if (settings.VITE_UPDATE_KEY !== proof) {
    console.error(
      `Phones take only what their own package can prove. Set this before you make it:\n\nVITE_UPDATE_KEY=${proof}\n`,
    )
    process.exit(1)
  }
  process.env.VITE_PUSH = String(existsSync('google-services.json'))
  await build({ logLevel: 'warn' })
  const name = `${edition.id}-${version}.wgt`
  writeFileSync(name, pack('dist', { id: edition.id, version }, key))
  console.log(`${name} is ready.`)
}
if (import.meta.url === pathToFileURL(process.argv[1] ?? '').href) await main()
