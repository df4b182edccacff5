import { Capacitor, type PluginListenerHandle, registerPlugin } from '@capacitor/core'

type Operations = Record<string, (options: object) => Promise<unknown>>
const plugins = new Map<string, Operations>()

/** Only some phone packages have all plugins. */
export const hasPlugin = (id: string) => Capacitor.isPluginAvailable(id)

/**
 * Calls a plugin that may be missing. Gives undefined when it is or when it fails, so that the app goes on without it.
 */
export async function callPlugin<Answer>(id: string, operation: string, options: object = {}) {
  if (!hasPlugin(id)) return undefined
  const plugin = plugins.get(id) ?? registerPlugin<Operations>(id)
  plugins.set(id, plugin)
  try {
    return (await plugin[operation]?.(options)) as Answer | undefined
  } catch (error) {
    console.error(id, operation, error)
    return undefined
  }
}

/** The app's own plugin; see native/. iPhones have only the first four. */
interface Phone {
  /** Encrypts a text with a key that never leaves this phone. */
  lock(options: { text: string }): Promise<{ text: string }>
  unlock(options: { text: string }): Promise<{ text: string }>
  /** Sends to any server, and gives the answer's text unparsed. */
  post(options: {
    url: string
    headers: Record<string, string>
    data: string
  }): Promise<{ status: number; headers: Record<string, string>; data: string }>
  /** Loads the page of a payment in the background, with this referrer. That page opens the payment app. */
  pay(options: { url: string; referer: string }): Promise<void>
  savePicture(options: { name: string; type: string; data: string }): Promise<void>
  addListener(event: 'scan', heard: (scan: { code: string }) => void): Promise<PluginListenerHandle>
}
export const Phone = (Capacitor.isNativePlatform() ? registerPlugin('Phone') : {}) as Phone

/** Hands a downloaded package to the system, which asks the user. Only Android has it, and not from Google's store. */
interface Installer {
  install(options: { path: string }): Promise<void>
}
export const Installer = (Capacitor.isNativePlatform() ? registerPlugin('Installer') : {}) as Installer
