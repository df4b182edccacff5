/** The map service beside the backend: it knows a few cities, and where a street lies in them by its name. */
const cities: Record<string, [longitude: number, latitude: number]> = {
  广州: [113.264, 23.129],
  深圳: [114.058, 22.543],
  佛山: [113.122, 23.022],
  东莞: [113.752, 23.021],
}

export function findAddress(address = '') {
  const city = Object.keys(cities).find((name) => address.includes(name))
  if (!city) return { status: '1', geocodes: [] }
  const [longitude, latitude] = cities[city]!
  const spread = [...address].reduce((sum, letter) => (sum * 31 + letter.charCodeAt(0)) % 10_000, 0) / 100_000
  return {
    status: '1',
    geocodes: [{ location: `${(longitude + spread).toFixed(6)},${(latitude + spread / 2).toFixed(6)}` }],
  }
}
