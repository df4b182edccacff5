import { closeNotify, showNotify } from 'vant'
import { storage } from '../storage'
import { inTime } from '../wait'
import { platform } from './phone'

/**
 * Push messages. On Android the service needs the firm's account file in the package and would bring the app down
 * without it, so it is only started in builds that have one.
 */
const hasPush = platform === 'ios' || (platform === 'android' && import.meta.env.VITE_PUSH === 'true')

interface PushMessage {
  title: string
  content: string
}
declare module '@/runtime/storage' {
  interface Stored {
    /** The message that was opened last. */
    openedMessage: string
  }
}

// The plugin itself must never be a promise's value: it answers to any name, `then` included, and would hang it.
const plugin = () => import('@capacitor/push-notifications')

let client = ''
/** Ends the wait for a name. */
let named = () => {}
/** It comes within a moment, or not at all. */
const patience = 3000

/**
 * Listens for messages, and asks whether they may be shown. They come while the device has a name, also when that is
 * allowed later.
 */
export async function subscribe(received: (message: PushMessage) => void, tapped: () => Promise<unknown>) {
  if (!hasPush) return
  const { PushNotifications: push } = await plugin()
  await push.addListener('registration', ({ value }) => {
    client = value
    named()
  })
  await push.addListener('registrationError', ({ error }) => {
    console.error('push', error)
    named()
  })
  await push.addListener('pushNotificationReceived', ({ title, body, data }) =>
    received({ title: title ?? data?.title ?? '', content: body ?? data?.content ?? '' }),
  )
  await push.addListener('pushNotificationActionPerformed', async ({ notification: { id } }) => {
    // Android tells it again when it opens an app that it had ended.
    if (storage.get('openedMessage') === id) return
    await tapped()
    storage.set('openedMessage', id)
  })
  await push.requestPermissions()
}

/** The name under which the push service knows this device; empty when it gets none. */
export async function clientId() {
  if (hasPush && !client) await inTime(register(), patience).catch((error) => console.warn('push', error))
  return client
}

async function register() {
  const { PushNotifications: push } = await plugin()
  const answer = new Promise<void>((resolve) => {
    named = resolve
  })
  await push.register()
  await answer
}

/** The device is known no longer: whoever has left gets no more messages here, and nobody reads those that came. */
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

/** A message that comes while the app is open shows at its top, where the system shows none. */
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
