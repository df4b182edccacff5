import { closeNotify, showNotify } from 'vant'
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

let client = ''
/** The name under which the push service knows this device; empty until it has one. */
export const clientId = () => client

export async function subscribe(received: (message: PushMessage) => void, tapped: () => void) {
  if (!hasPush) return
  const { PushNotifications } = await import('@capacitor/push-notifications')
  await PushNotifications.addListener('registration', ({ value }) => {
    client = value
  })
  await PushNotifications.addListener('registrationError', ({ error }) => console.error('push', error))
  await PushNotifications.addListener('pushNotificationReceived', ({ title, body, data }) =>
    received({ title: title ?? data?.title ?? '', content: body ?? data?.content ?? '' }),
  )
  await PushNotifications.addListener('pushNotificationActionPerformed', tapped)
  const { receive } = await PushNotifications.requestPermissions()
  if (receive === 'granted') await PushNotifications.register()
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
