import { request } from '@/runtime/http'
import { services } from '@/settings'

/** Asks the map service where an address is. Undefined when it doesn't know. */
export async function findAddress(address: string) {
  const url = `${services.geocoding}/v3/geocode/geo`
  const reply = await request<{ geocodes?: { location?: string }[] }>({
    url,
    data: { key: services.geocodingKey, address },
  }).catch(() => undefined)
  const [longitude, latitude] = reply?.data?.geocodes?.[0]?.location?.split(',') ?? []
  return latitude && longitude ? { latitude, longitude } : undefined
}
