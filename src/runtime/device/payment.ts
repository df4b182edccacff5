import { services } from '@/settings'
import { platform } from './phone'
import { Phone } from './plugins'

/**
 * Opens the page of a payment outside the app, which learns of the outcome from its backend alone. The page wants to
 * know who sends the customer. False when it could not be opened.
 */
export async function openPayment(url: string) {
  if (!/^https?:\/\//i.test(url)) return false
  if (platform === 'web') {
    // A browser names this page by itself.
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
