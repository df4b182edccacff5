import { expect, test, vi } from 'vitest'
import { useAction } from '@/components/useAction'

test('a slow second tap adds nothing twice; other things, and what has failed, can be added at once', async () => {
  vi.useFakeTimers({ toFake: ['performance'] })
  const added: string[] = []
  let works = true
  const [add] = useAction((what: string) => works && added.push(what), { adds: true })
  const tapAfter = (pause: number, what: string) => {
    vi.advanceTimersByTime(pause)
    return add(what)
  }
  for (const pause of [2000, 100, 600, 700]) await tapAfter(pause, '滤清器')
  expect(added).toEqual(['滤清器'])
  await tapAfter(600, '火花塞')
  works = false
  await tapAfter(2000, '雨刮片')
  works = true
  await tapAfter(600, '雨刮片')
  expect(added).toEqual(['滤清器', '火花塞', '雨刮片'])
  vi.useRealTimers()
})
