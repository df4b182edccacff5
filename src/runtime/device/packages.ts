import { updateKey } from '@/settings'
import { platform } from './phone'
import { hasPlugin, Phone } from './plugins'

/** New versions of the app, which come as packages. */

const isKind = (kind: RegExp, address: string) => kind.test(address.split(/[?#]/)[0] ?? '')
/** The app's own code, without what makes it a phone's package. */
export const isWebPackage = (address: string) => isKind(/\.wgt$/i, address)

/** Packages that this device can install from inside the app. */
export function canInstall(url: string) {
  if (isWebPackage(url)) return platform !== 'web' && updateKey !== ''
  return platform === 'android' && hasPlugin('Phone') && isKind(/\.apk$/i, url)
}

/** Hands a downloaded package to the system, which asks the user; the app's own code needs no more than a new start. */
export async function installPackage(path: string) {
  if (!isWebPackage(path)) return Phone.install({ path })
  const { installWebPackage } = await import('./webPackage')
  await installWebPackage(path)
}
