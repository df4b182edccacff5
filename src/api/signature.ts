import { secrets } from '@/settings'

/** The signature of a request to the vehicle service. It holds for this moment by the phone's clock. */
export async function signature() {
  const { md5 } = await import('js-md5')
  const now = new Date()
  const local = new Date(now.getTime() - now.getTimezoneOffset() * 60_000).toISOString()
  const timez = local.slice(0, 19).replace(/-/g, '/').replace('T', ' ')
  const timestamp = timez.replace(/\D/g, '')
  return { timestamp, timez, sign: md5(secrets.signingKey + timestamp) }
}
