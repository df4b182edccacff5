import { beforeEach, expect, test, vi } from 'vitest'
import { createNew } from '@/printing/commands'
import { errorCodeTip } from '@/printing/errorCodeTip'
import { linesOf, type Paper } from '@/printing/paper'
import { choosePrinter, print } from '@/printing/printer'
import { type Device, findDevices } from '@/runtime/device/bluetooth'
import { confirm } from '@/runtime/feedback'

const { papers, torn } = vi.hoisted(() => ({ papers: [] as Paper[], torn: vi.fn() }))
vi.mock('@/runtime/feedback', async (load) => ({ ...(await load<object>()), confirm: vi.fn() }))
vi.mock('@/runtime/overlay', async (load) => ({
  ...(await load<object>()),
  present: (_view: unknown, { paper }: { paper: Paper }) => ({ done: torn(papers.push(paper)) }),
}))

beforeEach(async () => {
  papers.length = 0
  vi.mocked(confirm).mockReset()
  vi.spyOn(console, 'warn').mockReturnValue()
  await choosePrinter(await new Promise<Device>((found) => findDevices(found)))
})

function note(text: string) {
  const paper = createNew()
  paper.setText(text.repeat(10))
  paper.setPrint()
  return paper.getData()
}
const printed = () => papers.map((paper) => linesOf(paper).join('').slice(0, 2))

test('bills and copies come out one after the other', async () => {
  print('第一张', note('甲乙'), 2)
  await print('第二张', note('丙丁'))
  expect(printed()).toEqual(['甲乙', '甲乙', '丙丁'])
})

test('a printer that goes away is told, and prints the copies that are missing', async () => {
  vi.mocked(confirm).mockResolvedValueOnce(true)
  torn.mockImplementationOnce(() => {
    window.printer!.leavesAfter = 1
  })
  await print('出库单', note('甲乙'), 3)
  expect(vi.mocked(confirm).mock.lastCall?.[0].message).toMatch(/连接中断，出库单还有2份没有打印完/)
  expect(printed()).toEqual(['甲乙', '甲乙', '甲乙'])
})

test('what the user gives up does not hold up the next bill', async () => {
  window.printer!.leavesAfter = 1
  print('第一张', note('甲乙'))
  await print('第二张', note('丙丁'))
  expect(confirm).toHaveBeenCalledOnce()
  expect(printed()).toEqual(['丙丁'])
})

test.each([
  [new Error('Connection timeout.'), '连接失败'],
  [new Error('Failed to connect.'), '连接失败'],
  [new Error('Not connected to device.'), '当前连接已断开'],
  [new Error('Characteristic not found.'), '没有找到指定特征值'],
  [{ code: 10002, message: '' }, '没有找到指定设备'],
  [new Error('Bluetooth is not supported on this device'), 'Android 系统特有，系统版本低于 4.3 不支持 BLE'],
  ['status 133', '其余所有系统上报的异常'],
])('%o is told as %s', (error, tip) => expect(errorCodeTip(error)).toBe(tip))
