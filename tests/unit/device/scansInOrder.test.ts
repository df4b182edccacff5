import { expect, test, vi } from 'vitest'
import { scansInOrder } from '@/runtime/device/scansInOrder'
import { alarm } from '@/runtime/device/sound'

test('what was scanned before anybody could hear an alarm is missed with it, and nothing later', async () => {
  vi.useFakeTimers()
  const tone = { frequency: {}, connect() {}, start() {}, stop() {} }
  class Speaker {
    createOscillator = () => tone
  }
  vi.stubGlobal('AudioContext', Speaker)
  const answer = () => new Promise((done) => setTimeout(done, 3000))
  const heard: string[] = []
  const scan = scansInOrder(async (code, isMissed) => {
    if (isMissed) return alarm()
    await answer()
    heard.push(code)
    if (code !== 'torn') return true
    alarm()
    // What it may have been is looked up, too.
    await answer()
    return false
  })
  const scans = ['goods', 'torn'].map(scan)
  await vi.advanceTimersByTimeAsync(7000)
  scans.push(...['again', 'torn', 'bin'].map(scan))
  await vi.advanceTimersByTimeAsync(20_000)
  expect(await Promise.all(scans)).toEqual([true, false, true, false, false])
  expect(heard).toEqual(['goods', 'torn', 'again', 'torn'])
  vi.useRealTimers()
})
