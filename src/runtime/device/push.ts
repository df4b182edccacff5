import { closeNotify, showNotify } from 'vant'
import { storage } from '../storage'
import { inTime } from '../wait'
import { platform } from './phone'

/**
 * Push messages. On Android the plugin crashes the app when the package lacks the firm's account file, so only builds
 * with that file start it.
 */
const hasPush = platform === 'ios' || (platform === 'android' && import.meta.env.VITE_PUSH === 'true')

interface PushMessage {
  title: string
  content: string
}
declare module '@/runtime/storage' {
  interface Stored {
    /** The id of the message that was opened last. */
    openedMessage: string
  }
}

// The plugin itself must never be a promise's value: it answers to any name, `then` included, and would hang it.
const plugin = () => import('@capacitor/push-notifications')

/** The device's id at the push service. */
let client = ''
/** Called once the service has answered the registration. */
let registered = () => {}
const patience = 3000

/**
 * Listens for messages, and asks for the permission to show them. They come as long as the device is registered, even
 * when the permission is given later.
 */
export async function subscribe(received: (message: PushMessage) => void, tapped: () => Promise<unknown>) {
  if (!hasPush) return
  const { PushNotifications: push } = await plugin()
  await push.addListener('registration', ({ value }) => {
    client = value
    registered()
  })
  await push.addListener('registrationError', ({ error }) => {
    console.error('push', error)
    registered()
  })
  await push.addListener('pushNotificationReceived', ({ title, body, data }) =>
    received({ title: title ?? data?.title ?? '', content: body ?? data?.content ?? '' }),
  )
  await push.addListener('pushNotificationActionPerformed', async ({ notification: { id } }) => {
    // Android reports the same tap again when it restarts the app.
    if (storage.get('openedMessage') === id) return
    await tapped()
    storage.set('openedMessage', id)
  })
  await push.requestPermissions()
}

/** The device's id at the push service; empty when it gets none. */
export async function clientId() {
  if (hasPush && !client) await inTime(register(), patience).catch((error) => console.warn('push', error))
  return client
}

async function register() {
  const { PushNotifications: push } = await plugin()
  const answer = new Promise<void>((resolve) => {
    registered = resolve
  })
  await push.register()
  await answer
}

/** Called when the user signs out: no more messages come here, and those in the notification list are removed. */
export async function unsubscribe() {
  client = ''
  if (!hasPush) return
  try {
    const { PushNotifications: push } = await plugin()
    await push.unregister()
    await push.removeAllDeliveredNotifications()
  } catch (error) {
    console.error('push', error)
  }
}

/** Shows a message at the top of the app: the system shows none while the app is open. */
export function notify({ title, content }: PushMessage, tapped: () => void) {
  const message = [title, content].filter(Boolean).join('\n')
  const onClick = () => {
    closeNotify()
    tapped()
  }
  if (message) showNotify({ message, type: 'primary', duration: 5000, onClick })
}

/** The number on the app's icon. */
export async function setBadge(count: number) {
  const { Badge } = await import('@capawesome/capacitor-badge')
  try {
    if ((await Badge.isSupported()).isSupported) await Badge.set({ count })
  } catch (error) {
    console.warn('badge', error)
  }
}
