import {
  type Characteristic,
  characteristicsOf,
  connect,
  type Device,
  disconnect,
  listen,
  write,
} from '@/runtime/device/bluetooth'
import { confirm } from '@/runtime/feedback'
import { present } from '@/runtime/overlay'
import { useBluetooth } from '@/store'
import { errorCodeTip } from './errorCodeTip'

/** An error with a message for the user. */
class PrinterFault extends Error {}
/** Throws it with this text, or with the one for its cause. */
const fault = (text?: string) => (error: unknown) => {
  console.warn('printer', error)
  throw new PrinterFault(text ?? errorCodeTip(error))
}

/** A printer serves one phone at a time. So long after the last bill it is disconnected, for others. */
const idleTime = 5000
const releases = new Map<string, ReturnType<typeof setTimeout>>()
const keepConnected = (deviceId: string) => clearTimeout(releases.get(deviceId))
function disconnectSoon(deviceId: string) {
  keepConnected(deviceId)
  const release = () => disconnect(deviceId).catch((error) => console.warn('printer', error))
  releases.set(deviceId, setTimeout(release, idleTime))
}

const roles = ['notify', 'write', 'read'] as const

/** Connects a printer and remembers it for the next bill. Takes any device that can be read and written. */
export async function choosePrinter({ deviceId, name }: Device) {
  await connect(deviceId).catch(fault())
  disconnectSoon(deviceId)
  const offered = await characteristicsOf(deviceId).catch(fault())
  const [notify, write, read] = roles.map((role) => offered.find((one: Characteristic) => one[role]))
  if (!notify || !write || !read) throw new PrinterFault('找不到该读写的特征值')
  useBluetooth().BLEInformationSet({
    deviceId,
    name,
    notifyServiceId: notify.service,
    notifyCharaterId: notify.uuid,
    writeServiceId: write.service,
    writeCharaterId: write.uuid,
    readServiceId: read.service,
    readCharaterId: read.uuid,
  })
}

type Printer = ReturnType<typeof useBluetooth>['BLEInformation']

async function printOnce(printer: Printer, bytes: Uint8Array) {
  const { deviceId } = printer
  let isLost = false
  const reach = () =>
    connect(deviceId, () => {
      isLost = true
    })
  // The first try after a pause often fails. Nothing is printed yet, so it is repeated.
  await reach().catch(reach).catch(fault('打印机连接失败'))
  // Some printers only print when their notifications are read.
  await listen(deviceId, { service: printer.notifyServiceId, uuid: printer.notifyCharaterId }, () => {}).catch(() => {})
  await write(deviceId, { service: printer.writeServiceId, uuid: printer.writeCharaterId }, bytes).catch(
    fault('打印机连接中断'),
  )
  if (isLost) throw new PrinterFault('打印机连接中断')
  if (import.meta.env.DEV && window.printer) await showPaper(window.printer.written.splice(0).flat())
}

/** For development without a printer: shows what it would have printed. */
async function showPaper(bytes: number[]) {
  const [{ readPaper }, { default: PaperView }] = await Promise.all([import('./paper'), import('./PaperView.vue')])
  await present(PaperView, { paper: readPaper(bytes) }).done
}

let last: Promise<unknown> = Promise.resolve()

/**
 * Prints once all earlier bills are printed. The user can go on working. When a copy fails, he is asked whether to
 * print it again, from its start.
 */
export function print(name: string, bytes: Uint8Array, copies = 1) {
  const printer = useBluetooth().BLEInformation
  const run = async () => {
    for (let left = copies; left > 0; ) {
      keepConnected(printer.deviceId)
      try {
        await printOnce(printer, bytes).finally(() => disconnectSoon(printer.deviceId))
        left--
      } catch (error) {
        const message = `${(error as Error).message}，${name}还有${left}份没有打印完。请检查打印机。`
        if (!(await confirm({ title: '提示', message, confirmText: '重新打印' }))) return
      }
    }
  }
  last = last.then(run)
  return last
}
