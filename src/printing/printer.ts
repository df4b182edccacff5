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

/** What the user is told when a printer can't be used. */
class PrinterFault extends Error {}
/** With the words given, or those for its cause. */
const fault = (text?: string) => (error: unknown) => {
  console.warn('printer', error)
  throw new PrinterFault(text ?? errorCodeTip(error))
}

/** A printer serves one phone at a time. So long after its last bill it is free for another one. */
const rest = 5000
const releases = new Map<string, ReturnType<typeof setTimeout>>()
const hold = (deviceId: string) => clearTimeout(releases.get(deviceId))
function letGo(deviceId: string) {
  hold(deviceId)
  const release = () => disconnect(deviceId).catch((error) => console.warn('printer', error))
  releases.set(deviceId, setTimeout(release, rest))
}

const roles = ['notify', 'write', 'read'] as const

/** Connects a printer and remembers it, so that the next bill needs no search. Any device will do that can be used as one. */
export async function choosePrinter({ deviceId, name }: Device) {
  await connect(deviceId).catch(fault())
  letGo(deviceId)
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
  // The first try after a pause often fails, and nothing is on paper yet.
  await reach().catch(reach).catch(fault('打印机连接失败'))
  // Some print only for those who listen.
  await listen(deviceId, { service: printer.notifyServiceId, uuid: printer.notifyCharaterId }, () => {}).catch(() => {})
  await write(deviceId, { service: printer.writeServiceId, uuid: printer.writeCharaterId }, bytes).catch(
    fault('打印机连接中断'),
  )
  if (isLost) throw new PrinterFault('打印机连接中断')
  if (import.meta.env.DEV && window.printer) await showPaper(window.printer.written.splice(0).flat())
}

/** Who has no printer sees what would have come out. */
async function showPaper(bytes: number[]) {
  const [{ readPaper }, { default: PaperView }] = await Promise.all([import('./paper'), import('./PaperView.vue')])
  await present(PaperView, { paper: readPaper(bytes) }, { stays: true }).done
}

let last: Promise<unknown> = Promise.resolve()

/**
 * Prints after everything that was sent before, wherever the user goes meanwhile. A copy that did not come out whole
 * is told and, if the user likes, printed again from its start: part of it may be on paper.
 */
export function print(name: string, bytes: Uint8Array, copies = 1) {
  const printer = useBluetooth().BLEInformation
  const run = async () => {
    for (let left = copies; left > 0; ) {
      hold(printer.deviceId)
      try {
        await printOnce(printer, bytes).finally(() => letGo(printer.deviceId))
        left--
      } catch (error) {
        const message = `${(error as Error).message}，${name}还有${left}份没有打印完。请检查打印机。`
        if (!(await confirm({ title: '提示', message, confirmText: '重新打印', stays: true }))) return
      }
    }
  }
  last = last.then(run)
  return last
}
