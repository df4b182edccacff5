import type { BleClientInterface, BleService } from '@capacitor-community/bluetooth-le'

/** A printer for development and tests: it keeps what is written to it, and shows it on the console. */

const properties = {
  broadcast: false,
  read: true,
  writeWithoutResponse: false,
  write: true,
  notify: true,
  indicate: false,
  authenticatedSignedWrites: false,
}
const services: BleService[] = [
  { uuid: 'fake-service', characteristics: [{ uuid: 'fake-port', properties, descriptors: [] }] },
]

export const written: number[][] = []

const operations: Partial<BleClientInterface> = {
  isEnabled: async () => true,
  async requestLEScan(_options, found) {
    setTimeout(() => found({ device: { deviceId: 'fake-printer', name: '测试打印机' } }), 300)
  },
  stopLEScan: async () => {},
  connect: async () => {},
  disconnect: async () => {},
  getServices: async () => services,
  startNotifications: async () => {},
  async write(_device, _service, _characteristic, { buffer }) {
    const chunk = new Uint8Array(buffer)
    written.push([...chunk])
    console.debug('printer', chunk)
  },
}
export const fakePrinter = operations as BleClientInterface
