import type { BleClientInterface } from '@capacitor-community/bluetooth-le'
import { platform } from './phone'
import { callPlugin } from './plugins'

/** Bluetooth LE, as much as a printer needs. Everything but `openAdapter` rejects when it fails. */

export interface Device {
  deviceId: string
  name: string
}
/** What a device can be written to, or read from. */
interface Port {
  /** The service that it belongs to. */
  service: string
  uuid: string
}
export interface Characteristic extends Port {
  notify: boolean
  write: boolean
  read: boolean
}

let opened: Promise<BleClientInterface> | undefined
async function open(): Promise<BleClientInterface> {
  // No printer stands on a developer's desk, and a browser couldn't search for one.
  if (import.meta.env.DEV && platform === 'web') (await import('./fakePrinter')).plugInPrinter()
  const { BleClient } = await import('@capacitor-community/bluetooth-le')
  await BleClient.initialize({ androidNeverForLocation: true })
  return BleClient
}
const adapter = () => {
  opened ??= open()
  opened.catch(() => {
    opened = undefined
  })
  return opened
}

/** Asks for the permission and makes Bluetooth ready. False when it is refused or missing. */
export const openAdapter = () =>
  adapter().then(
    () => true,
    () => false,
  )

export const isBluetoothOn = async () => (await adapter()).isEnabled()

/** Up to Android 11, which alone grants plain Bluetooth, who searches for devices could learn the place: it asks for that. */
export async function readGrants() {
  const states = await callPlugin<Record<string, string>>('BluetoothLe', 'checkPermissions')
  const needsPlace = states?.BLUETOOTH === 'granted'
  return { needsPlace, state: needsPlace ? states.ACCESS_FINE_LOCATION : states?.BLUETOOTH_CONNECT }
}
/** Such a phone finds nothing while its location is switched off. */
export const lacksPlace = async () =>
  platform === 'android' && (await readGrants()).needsPlace && !(await (await adapter()).isLocationEnabled())

/** Reports devices with a name, each once, until the function returned is called. */
export async function findDevices(found: (device: Device) => void) {
  const ble = await adapter()
  const seen = new Set<string>()
  // Some tell their name only after they have been heard several times.
  await ble.requestLEScan({ allowDuplicates: true }, ({ device: { deviceId, name = '' }, localName = name }) => {
    if (!localName || localName === '未知设备' || seen.has(deviceId)) return
    seen.add(deviceId)
    found({ deviceId, name: localName })
  })
  return () => ble.stopLEScan()
}

/** Does nothing when the device is connected already. */
export async function connect(deviceId: string, lost?: () => void) {
  const ble = await adapter()
  // An iPhone wants to have met it since the app was opened.
  if (platform === 'ios') await ble.getDevices([deviceId])
  await ble.connect(deviceId, lost)
}
export const disconnect = async (deviceId: string) => (await adapter()).disconnect(deviceId)

/** What a connected device offers, service by service in its own order. */
export async function characteristicsOf(deviceId: string): Promise<Characteristic[]> {
  const services = await (await adapter()).getServices(deviceId)
  return services.flatMap(({ uuid: service, characteristics }) =>
    characteristics.map(({ uuid, properties }) => ({
      service,
      uuid,
      notify: properties.notify || properties.indicate,
      write: properties.write || properties.writeWithoutResponse,
      read: properties.read,
    })),
  )
}

export async function listen(deviceId: string, { service, uuid }: Port, heard: (value: DataView) => void) {
  await (await adapter()).startNotifications(deviceId, service, uuid, heard)
}

/** Printers take twenty bytes at a time, each after the one before has arrived. */
const chunkSize = 20
/** Where that isn't told, a phone throws away what comes faster than it can send. */
const breath = 15

export async function write(deviceId: string, { service, uuid }: Port, bytes: Uint8Array) {
  const ble = await adapter()
  const offered = (await ble.getServices(deviceId)).find((one) => one.uuid === service)?.characteristics
  const answers = offered?.find((one) => one.uuid === uuid)?.properties.write ?? true
  for (let start = 0; start < bytes.length; start += chunkSize) {
    const chunk = new DataView(bytes.slice(start, start + chunkSize).buffer)
    if (answers) await ble.write(deviceId, service, uuid, chunk)
    else {
      await ble.writeWithoutResponse(deviceId, service, uuid, chunk)
      await new Promise((resolve) => setTimeout(resolve, breath))
    }
  }
}
