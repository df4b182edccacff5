import { expect, test, vi } from 'vitest'
import { scansInOrder } from '@/runtime/device/scansInOrder'

test('what was scanned before anybody could hear an alarm is missed with it', async () => {
  vi.useFakeTimers()
  const heard: string[] = []
  const scan = scansInOrder(async (code, isMissed) => {
    if (isMissed) return false
    await new Promise((answer) => setTimeout(answer, 3000))
    heard.push(code)
    return code !== 'torn'
  })
  const scans = ['goods', 'torn', 'bin'].map(scan)
  await vi.advanceTimersByTimeAsync(6000)
  expect(await Promise.all(scans)).toEqual([true, false, false])
  await vi.advanceTimersByTimeAsync(1000)
  scan('again')
  await vi.advanceTimersByTimeAsync(3000)
  expect(heard).toEqual(['goods', 'torn', 'again'])
  vi.useRealTimers()
})
