import { expect, test, vi } from 'vitest'
import type { Car } from '@/records/cars'
import { noVehicle } from '@/store'
import { type Ladder, type Rung, useLadder } from '@/vehicles/ladder'

const rung = (name: string): Rung => ({ name, record: {} })
const car: Car = { ...noVehicle, modelName: '车' }
/** Answers when the test says so. */
function slowLadder(takesOnly = false) {
  const asked: { path: string; answer: (next: Awaited<ReturnType<Ladder['next']>>) => Promise<void> }[] = []
  const next: Ladder['next'] = (path) =>
    new Promise((resolve) => {
      const answer = async (value: Parameters<typeof resolve>[0]) => {
        resolve(value)
        await new Promise((done) => setTimeout(done))
      }
      asked.push({ path: path.map(({ name }) => name).join('/'), answer: answer as never })
    })
  const arrive = vi.fn()
  const ladder = useLadder({ takesOnly, next, brands: async () => [], carSoFar: () => car }, arrive)
  return { asked, arrive, ...ladder }
}
const level = (title: string, ...names: string[]) => ({ title, rungs: names.map(rung) })

test('another choice takes along what hung on the earlier one, and late answers belong to nobody', async () => {
  const { asked, arrive, steps, start, choose } = slowLadder()
  start(rung('奥迪'))
  await asked[0]!.answer(level('车系', 'A4', 'A6'))
  choose(0, rung('A4'))
  choose(0, rung('A6'))
  await asked[2]!.answer(level('年款', '2021'))
  await asked[1]!.answer(level('年款', '1999'))
  expect(steps.value.map(({ title, name, rungs }) => [title, name, rungs.length])).toEqual([
    ['车系', 'A6', 2],
    ['年款', '', 1],
  ])
  choose(1, rung('2021'))
  choose(0, rung('A4'))
  await asked[3]!.answer(car)
  expect(arrive).not.toHaveBeenCalled()
  await asked[4]!.answer(car)
  expect(arrive).toHaveBeenCalledExactlyOnceWith(car, [{ value: '车系', name: 'A4' }])
})

test('who corrects an earlier choice is left to it, and goes on by leaving it as it is', async () => {
  const { asked, arrive, open, start, choose, toggle } = slowLadder()
  start(rung('奥迪'))
  await asked[0]!.answer(level('车系', 'A4', 'A6'))
  choose(0, rung('A4'))
  toggle(0)
  await asked[1]!.answer(car)
  expect([arrive.mock.calls.length, open.value]).toEqual([0, 0])
  toggle(0)
  await asked[2]!.answer(car)
  expect(arrive).toHaveBeenCalledOnce()
})

test('what could not be had leaves the choices as they are, and can be asked for again', async () => {
  const { asked, arrive, state, steps, start, choose, retry } = slowLadder()
  start(rung('奥迪'))
  await asked[0]!.answer(level('车系', 'A4'))
  choose(0, rung('A4'))
  await asked[1]!.answer(undefined)
  expect([state.value, steps.value[0]?.name]).toEqual(['failed', 'A4'])
  expect(arrive).not.toHaveBeenCalled()
  retry()
  expect(asked[2]?.path).toBe('奥迪/A4')
})

test('an only choice is taken by itself, on every level', async () => {
  const { asked, steps, start } = slowLadder(true)
  start(rung('路特斯'))
  await asked[0]!.answer(level('车系', 'E1'))
  await asked[1]!.answer(level('车型', '手动', '自动'))
  expect(steps.value.map(({ name, isOnly }) => [name, isOnly])).toEqual([
    ['E1', true],
    ['', false],
  ])
})
