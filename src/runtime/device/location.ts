import { openLink, platform } from './phone'
import { typeIn } from './typeIn'

export interface Place {
  latitude: number
  longitude: number
  name?: string
  address?: string
}

/** The plugin's errors when the user has refused the permission, or to switch the location on. */
const refused = ['OS-PLUG-GLOC-0003', 'OS-PLUG-GLOC-0009']

/** Where the phone is. Rejects when that can't be found out. */
export async function position(): Promise<Place> {
  const { Geolocation } = await import('@capacitor/geolocation')
  const wanted = { enableHighAccuracy: true, timeout: 15_000 }
  const { coords } = await Geolocation.getCurrentPosition(wanted).catch((error) => {
    // The plugin needs Google's services, which many Android phones don't have. The web view works without them.
    if (platform !== 'android' || refused.includes(error.code)) throw error
    return new Promise<GeolocationPosition>((resolve, reject) =>
      navigator.geolocation.getCurrentPosition(resolve, reject, wanted),
    )
  })
  return { latitude: coords.latitude, longitude: coords.longitude }
}

/** Asks for a place as "latitude,longitude", as map apps copy it; the phone's own stands there already. */
export async function choosePlace(): Promise<Place | undefined> {
  const here = await position().catch(() => undefined)
  const text = await typeIn({
    title: '选择位置',
    placeholder: '纬度,经度',
    value: here && `${here.latitude.toFixed(6)},${here.longitude.toFixed(6)}`,
  })
  const [latitude = Number.NaN, longitude = Number.NaN] = text.split(/[,，\s]+/).map(Number)
  return Math.abs(latitude) <= 90 && Math.abs(longitude) <= 180 ? { latitude, longitude } : undefined
}

/** Shows a place in the phone's map app, or on a map in the browser. */
export function openMap({ latitude, longitude, name = '' }: Place) {
  const point = `${latitude},${longitude}`
  const label = encodeURIComponent(name)
  if (platform === 'android') location.href = `geo:${point}?q=${point}(${label})`
  else if (platform === 'ios') location.href = `maps://?ll=${point}&q=${label || point}`
  else
    return openLink(`https://www.openstreetmap.org/?mlat=${latitude}&mlon=${longitude}#map=17/${latitude}/${longitude}`)
  return true
}
