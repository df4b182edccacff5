import { services } from '@/settings'
import { platform } from './phone'
import { Phone } from './plugins'

/**
 * Opens the page of a payment outside the app. The outcome comes from the backend alone. The page checks the referrer.
 * Gives false when it could not be opened.
 */
export async function openPayment(url: string) {
  if (!/^https?:\/\//i.test(url)) return false
  if (platform === 'web') {
    // A browser sends the referrer by itself.
    window.open(url, '_blank', 'noopener')
    return true
  }
  const { paymentHost } = services
  const referer = platform === 'ios' ? `${paymentHost}://` : `https://${paymentHost}`
  return Phone.pay({ url, referer }).then(
    () => true,
    (error) => {
      console.error('pay', error)
      return false
    },
  )
}
