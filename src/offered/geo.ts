import { radians } from '@/common/geo'

const earthRadius = 6378.137

/** The distance between two points, in kilometres. */
export function distance(lat1 = 0, lng1 = 0, lat2 = 0, lng2 = 0) {
  const a = radians(lat1 || 0)
  const b = radians(lat2 || 0)
  const h =
    Math.sin((a - b) / 2) ** 2 + Math.cos(a) * Math.cos(b) * Math.sin(radians((lng1 || 0) - (lng2 || 0)) / 2) ** 2
  return Math.round(2 * earthRadius * Math.asin(Math.sqrt(h)) * 10000) / 10000
}

/** Converts from BD-09, the coordinates of one Chinese map service, to those of the others. */
export function toMapPoint(latitude: number, longitude: number) {
  const scale = (Math.PI * 3000) / 180
  const x = longitude - 0.0065
  const y = latitude - 0.006
  const z = Math.sqrt(x * x + y * y) - 0.00002 * Math.sin(y * scale)
  const angle = Math.atan2(y, x) - 0.000003 * Math.cos(x * scale)
  return { latitude: z * Math.sin(angle), longitude: z * Math.cos(angle) }
}
