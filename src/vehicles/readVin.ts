import { $u } from '@/api'
import { useSweepEffect } from '@/common/useSweepEffect'
import type { Car } from '@/records/cars'
import { toast } from '@/runtime/feedback'
import { edition } from '@/settings'
import { noVehicle, useStore } from '@/store'

/**
 * A car's number, from a picture that a cloud service reads (3) or from the recogniser's own camera (1). Where there is
 * neither the user types it. Empty when nothing was read.
 */
export async function readVin(kind: 1 | 3 = 3): Promise<string> {
  if ((await useStore().requestPermissions('CAMERA')) !== 1) return ''
  return useSweepEffect(kind, () => readVin(kind))
}

let asked = 0
/**
 * The car with this number, which becomes the current one. Nothing when it isn't known: the user has been told. Nothing
 * either when another car was named meanwhile: that one is meant.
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

/** Some firms' packages have a recogniser of their own. */
export const ownCamera = edition.hasCameras ? 1 : 3

/** Both in one: what was read is looked up. Nothing when nothing was read, too. */
export async function readCar(kind?: 1 | 3) {
  const vin = await readVin(kind)
  return vin ? findCar(vin) : undefined
}
