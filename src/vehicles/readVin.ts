import { $u } from '@/api'
import { useSweepEffect } from '@/common/useSweepEffect'
import type { Car } from '@/records/cars'
import { toast } from '@/runtime/feedback'
import { edition } from '@/settings'
import { noVehicle, useStore } from '@/store'

/**
 * Reads a vehicle number from a photo, by a cloud service (3), or with the recogniser's own camera (1). Without these
 * the user types it. Empty when nothing was read.
 */
export async function readVin(kind: 1 | 3 = 3): Promise<string> {
  if ((await useStore().requestPermissions('CAMERA')) !== 1) return ''
  return useSweepEffect(kind, () => readVin(kind))
}

let asked = 0
/**
 * Finds the car with this number, and makes it the current one. Undefined when it isn't found, after a message to the
 * user, or when another car was chosen meanwhile.
 */
export async function findCar(vin: string): Promise<Car | undefined> {
  if (!vin) return void toast('Vin号不正确！')
  const store = useStore()
  const run = ++asked
  const before = store.vehicle
  const reply = await $u.run('carvinGetVehicleConfig', { vin, isIdentify: true })
  if (!reply || run !== asked || store.vehicle !== before) return undefined
  if (!reply.data) return void toast(reply.msg || 'Vin号不正确！')
  $u.run('epcLogSaveVin', { ...reply.data, vin }, { quiet: true })
  const { modelName, brandImg, brand, series, year, emissionStandard, vehicleConfig } = reply.data
  const car: Car = {
    ...noVehicle,
    vin,
    modelName: modelName ?? '',
    logo: brandImg ?? '',
    brand: brand ?? '',
    series: series ?? '',
    year: year ?? '',
    emissionStandard: emissionStandard ?? '',
    vehicleConfig: vehicleConfig ?? '',
  }
  store.setVehicle(car)
  return car
}

/** The kind for `readVin`: some editions have a recogniser with its own camera. */
export const ownCamera = edition.hasCameras ? 1 : 3

/** Reads a number and finds its car. Undefined when either fails. */
export async function readCar(kind?: 1 | 3) {
  const vin = await readVin(kind)
  return vin ? findCar(vin) : undefined
}
