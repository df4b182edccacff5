const radians = (degrees: number) => (degrees * Math.PI) / 180
const earthRadius = 6378.137

/** Kilometres between two points, as the crow flies. */
export function distance(lat1 = 0, lng1 = 0, lat2 = 0, lng2 = 0) {
  const a = radians(lat1 || 0)
  const b = radians(lat2 || 0)
  const h =
    Math.sin((a - b) / 2) ** 2 + Math.cos(a) * Math.cos(b) * Math.sin(radians((lng1 || 0) - (lng2 || 0)) / 2) ** 2
  return Math.round(2 * earthRadius * Math.asin(Math.sqrt(h)) * 10000) / 10000
}

/**
 * Chinese maps are shifted by some hundred metres against what a phone measures (GCJ-02 against WGS 84), and one of them
 * differs from the others (BD-09). These two lead to what most maps read.
 */
export function fromPhone({ latitude, longitude }: { latitude: number; longitude: number }) {
  if (latitude < 0.83 || latitude > 55.83 || longitude < 72 || longitude > 137.85) return { latitude, longitude }
  const x = longitude - 105
  const y = latitude - 35
  const wave = (value: number, length: number) => Math.sin((value * Math.PI) / length)
  const ripple = (20 * wave(x, 1 / 6) + 20 * wave(x, 1 / 2)) * (2 / 3)
  const north =
    2 * x +
    3 * y -
    100 +
    0.2 * y * y +
    0.1 * x * y +
    0.2 * Math.sqrt(Math.abs(x)) +
    ripple +
    (20 * wave(y, 1) + 40 * wave(y, 3) + 160 * wave(y, 12) + 320 * wave(y, 30)) * (2 / 3)
  const east =
    x +
    2 * y +
    300 +
    0.1 * x * x +
    0.1 * x * y +
    0.1 * Math.sqrt(Math.abs(x)) +
    ripple +
    (20 * wave(x, 1) + 40 * wave(x, 3) + 150 * wave(x, 12) + 300 * wave(x, 30)) * (2 / 3)
  // The earth as an ellipsoid: its half axis, and how flat it is.
  const axis = 6378245
  const flatness = 0.006693421622965943
  const bulge = 1 - flatness * Math.sin(radians(latitude)) ** 2
  return {
    latitude: latitude + (north * 180 * bulge * Math.sqrt(bulge)) / (axis * (1 - flatness) * Math.PI),
    longitude: longitude + (east * 180 * Math.sqrt(bulge)) / (axis * Math.cos(radians(latitude)) * Math.PI),
  }
}
export function toMapPoint(latitude: number, longitude: number) {
  const scale = (Math.PI * 3000) / 180
  const x = longitude - 0.0065
  const y = latitude - 0.006
  const z = Math.sqrt(x * x + y * y) - 0.00002 * Math.sin(y * scale)
  const angle = Math.atan2(y, x) - 0.000003 * Math.cos(x * scale)
  return { latitude: z * Math.sin(angle), longitude: z * Math.cos(angle) }
}
