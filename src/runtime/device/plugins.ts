import { Capacitor, type PluginListenerHandle, registerPlugin } from '@capacitor/core'

type Operations = Record<string, (options: object) => Promise<unknown>>
const plugins = new Map<string, Operations>()

/** Some plugins are part of some phone packages only. */
export const hasPlugin = (id: string) => Capacitor.isPluginAvailable(id)

/** Calls such a plugin. Gives nothing where it is missing or fails, so that the app can go on without it. */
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
  /** Makes a text unreadable anywhere but on this phone. */
  lock(options: { text: string }): Promise<{ text: string }>
  unlock(options: { text: string }): Promise<{ text: string }>
  /** Sends to any server, and gives the answer as it was written. */
  post(options: {
    url: string
    headers: Record<string, string>
    data: string
  }): Promise<{ status: number; headers: Record<string, string>; data: string }>
  /** Loads the page of a payment out of sight, named by who sends the customer. It opens the app in which one pays. */
  pay(options: { url: string; referer: string }): Promise<void>
  /** Hands a downloaded package to the system, which asks the user. */
  install(options: { path: string }): Promise<void>
  savePicture(options: { name: string; type: string; data: string }): Promise<void>
  addListener(event: 'scan', heard: (scan: { code: string }) => void): Promise<PluginListenerHandle>
}
export const Phone = (Capacitor.isNativePlatform() ? registerPlugin('Phone') : {}) as Phone
