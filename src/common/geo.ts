export const radians = (degrees: number) => (degrees * Math.PI) / 180

/** Chinese maps are shifted by some hundred metres against what a phone measures: GCJ-02 against WGS 84. */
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
