import { Capacitor, WebView } from '@capacitor/core'
import { appVersion, edition, updateKey } from '@/settings'
import { keepWork } from '../opened'
import { storage } from '../storage'
import { base64Of } from './files'

declare module '@/runtime/storage' {
  interface Stored {
    /** The version that was installed, until it has started once. */
    triedVersion: string
    /** The folder of the code that ran before. While it is set, public/formerCode.js goes back to that code. */
    formerCode: string
  }
}

/**
 * A package with newer web code; scripts/web.mjs makes it. It can do all that the app can, so only packages that the
 * firm has signed are installed.
 */
interface Contents {
  /** The edition for which it was made. */
  id: string
  version: string
  /** The files that follow, one after the other. */
  files: { path: string; size: number }[]
}

const signatureSize = 64
const algorithm = { name: 'ECDSA', namedCurve: 'P-256', hash: 'SHA-256' }
type Bytes = Uint8Array<ArrayBuffer>
const bytesOf = (base64: string): Bytes => Uint8Array.from(atob(base64), (letter) => letter.charCodeAt(0))

async function isSigned(signature: Bytes, content: Bytes) {
  const key = await crypto.subtle.importKey('spki', bytesOf(updateKey), algorithm, false, ['verify'])
  return crypto.subtle.verify(algorithm, key, signature, content)
}

/** Unpacks a package. Throws unless it is signed, for this edition and newer than the running code. */
async function read(address: string) {
  const bytes = new Uint8Array(await (await fetch(Capacitor.convertFileSrc(address))).arrayBuffer())
  const content = bytes.subarray(signatureSize)
  if (!(await isSigned(bytes.subarray(0, signatureSize), content))) throw new Error('更新包的签名无效')
  const start = content.indexOf(10)
  const { id, version, files }: Contents = JSON.parse(new TextDecoder().decode(content.subarray(0, start)))
  if (id !== edition.id) throw new Error('更新包不属于此应用')
  if (version.localeCompare(appVersion, undefined, { numeric: true }) <= 0) throw new Error('更新包不是新版本')
  let end = start + 1
  const unpacked = files.map(({ path, size }) => {
    end += size
    return { path, data: content.subarray(end - size, end) }
  })
  return { version, files: unpacked }
}

/** The folder in which Android and iOS look for web code when the app starts. */
const home = 'NoCloud/ionic_built_snapshots'

/** Installs a downloaded package and starts its code. */
export async function installWebPackage(address: string) {
  const { version, files } = await read(address)
  const { Directory, Filesystem } = await import('@capacitor/filesystem')
  const directory = Directory.Library
  for (const { path, data } of files)
    await Filesystem.writeFile({
      path: `${home}/${version}/${path}`,
      data: await base64Of(new Blob([data])),
      directory,
      recursive: true,
    })
  const { uri } = await Filesystem.getUri({ path: `${home}/${version}`, directory })
  storage.setAll({ triedVersion: version, formerCode: (await WebView.getServerBasePath()).path })
  // The user may have typed something meanwhile.
  await keepWork()
  await WebView.setServerBasePath({ path: decodeURIComponent(uri.replace(/^file:\/\//, '')) })
}

/**
 * Called at the end of each start. New web code is kept only from here on: if it doesn't get so far, the former code
 * runs again.
 */
export async function keepWebPackage() {
  storage.remove('formerCode')
  if (storage.get('triedVersion') !== appVersion) return
  storage.remove('triedVersion')
  await WebView.persistServerBasePath()
  const { Directory, Filesystem } = await import('@capacitor/filesystem')
  const place = { path: home, directory: Directory.Library }
  for (const { name } of (await Filesystem.readdir(place)).files)
    if (name !== appVersion) await Filesystem.rmdir({ ...place, path: `${home}/${name}`, recursive: true })
}
