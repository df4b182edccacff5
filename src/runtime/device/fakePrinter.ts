/** A printer for development and tests. What was written to it stays in `window.printer`. */
interface FakePrinter {
  /** Piece by piece. */
  written: number[][]
  /** After so many pieces somebody switches it off, and tears off what was printed; the next connection finds it on. */
  leavesAfter?: number
}
declare global {
  interface Window {
    printer?: FakePrinter
  }
}

/**
 * Offers it the way browsers offer Bluetooth, so that all of the app's own code is at work. Tests hand this function
 * to their browser as a text: it may use nothing from outside.
 */
export function plugInPrinter() {
  const printer: FakePrinter = { written: [] }
  let isConnected = false
  const port = Object.assign(new EventTarget(), {
    uuid: '0000ae01-0000-1000-8000-00805f9b34fb',
    properties: { notify: true, write: true, read: true },
    getDescriptors: async () => [],
    startNotifications: async () => {},
    async writeValueWithResponse({ buffer }: DataView) {
      if (printer.written.length >= (printer.leavesAfter ?? Number.POSITIVE_INFINITY)) {
        printer.leavesAfter = undefined
        printer.written = []
        gatt.disconnect()
      }
      if (!isConnected) throw new Error('GATT Server is disconnected.')
      printer.written.push([...new Uint8Array(buffer as ArrayBuffer)])
    },
  })
  const service = {
    uuid: '0000ae00-0000-1000-8000-00805f9b34fb',
    getCharacteristics: async () => [port],
    getCharacteristic: async () => port,
  }
  const gatt = {
    async connect() {
      isConnected = true
    },
    disconnect() {
      isConnected = false
      device.dispatchEvent(new Event('gattserverdisconnected'))
    },
    getPrimaryServices: async () => [service],
    getPrimaryService: async () => service,
  }
  const device = Object.assign(new EventTarget(), { id: 'fake-printer', name: '测试打印机', gatt })

  const bluetooth = Object.assign(new EventTarget(), {
    getAvailability: async () => true,
    async requestLEScan() {
      const scan = {
        active: true,
        stop() {
          scan.active = false
        },
      }
      setTimeout(() => {
        if (scan.active) bluetooth.dispatchEvent(Object.assign(new Event('advertisementreceived'), { device }))
      }, 300)
      return scan
    },
  })
  Object.defineProperty(navigator, 'bluetooth', { value: bluetooth, configurable: true })
  window.printer = printer
}
