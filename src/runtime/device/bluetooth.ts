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

/**
 * The state of the permission that a search for devices needs. Up to Android 11 that is the permission to read the
 * location: only these versions grant plain `BLUETOOTH`.
 */
export async function readGrants() {
  const states = await callPlugin<Record<string, string>>('BluetoothLe', 'checkPermissions')
  const needsPlace = states?.BLUETOOTH === 'granted'
  return { needsPlace, state: needsPlace ? states.ACCESS_FINE_LOCATION : states?.BLUETOOTH_CONNECT }
}
/** Up to Android 11 no device is found while the location is switched off. */
export const lacksPlace = async () =>
  platform === 'android' && (await readGrants()).needsPlace && !(await (await adapter()).isLocationEnabled())

/** Reports devices with a name, each once, until the function returned is called. */
export async function findDevices(found: (device: Device) => void) {
  const ble = await adapter()
  const seen = new Set<string>()
  // Some devices send their name only with a later signal.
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
  // An iPhone connects only to devices that it has listed since the app was opened.
  if (platform === 'ios') await ble.getDevices([deviceId])
  await ble.connect(deviceId, lost)
}
export const disconnect = async (deviceId: string) => (await adapter()).disconnect(deviceId)

/** What a connected device offers, in its own order. */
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

/** Bytes that a printer takes at a time. */
const chunkSize = 20
/** Milliseconds between two writes to a printer that doesn't confirm them: a phone drops what comes faster. */
const pause = 15

export async function write(deviceId: string, { service, uuid }: Port, bytes: Uint8Array) {
  const ble = await adapter()
  const offered = (await ble.getServices(deviceId)).find((one) => one.uuid === service)?.characteristics
  const confirms = offered?.find((one) => one.uuid === uuid)?.properties.write ?? true
  for (let start = 0; start < bytes.length; start += chunkSize) {
    const chunk = new DataView(bytes.slice(start, start + chunkSize).buffer)
    if (confirms) await ble.write(deviceId, service, uuid, chunk)
    else {
      await ble.writeWithoutResponse(deviceId, service, uuid, chunk)
      await new Promise((resolve) => setTimeout(resolve, pause))
    }
  }
}
