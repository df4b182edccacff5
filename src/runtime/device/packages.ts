import { updateKey } from '@/settings'
import { platform } from './phone'
import { hasPlugin, Installer } from './plugins'

/** Installs new versions of the app, which come as packages. */

const isKind = (kind: RegExp, address: string) => kind.test(address.split(/[?#]/)[0] ?? '')
/** Holds only the app's web code, not the native part. */
export const isWebPackage = (address: string) => isKind(/\.wgt$/i, address)

/** Whether this device can install the package from inside the app. Google's store allows only web code. */
export function canInstall(url: string) {
  if (isWebPackage(url)) return platform !== 'web' && updateKey !== ''
  return hasPlugin('Installer') && isKind(/\.apk$/i, url)
}

/** Installs a downloaded package. The system asks the user, unless it holds only web code: then the app starts anew. */
export async function installPackage(path: string) {
  if (!isWebPackage(path)) return Installer.install({ path })
  const { installWebPackage } = await import('./webPackage')
  await installWebPackage(path)
}
