import { expect, test, vi } from 'vitest'
import { $u } from '@/api'
import type { Car } from '@/records/cars'
import { noVehicle } from '@/store'
import { libraryLevels } from '@/vehicles/carLevels'
import { type CarLevels, type CarOption, useCarLevels } from '@/vehicles/useCarLevels'

const option = (name: string): CarOption => ({ name, record: {} })
const car: Car = { ...noVehicle, modelName: '车' }
/** Answers when the test says so. */
function slowLevels(takesOnly = false) {
  const asked: { path: string; answer: (next: Awaited<ReturnType<CarLevels['next']>>) => Promise<void> }[] = []
  const next: CarLevels['next'] = (path) =>
    new Promise((resolve) => {
      const answer = async (value: Parameters<typeof resolve>[0]) => {
        resolve(value)
        await new Promise((done) => setTimeout(done))
      }
      asked.push({ path: path.map(({ name }) => name).join('/'), answer: answer as never })
    })
  const arrive = vi.fn()
  const levels = useCarLevels({ takesOnly, next, brands: async () => [], carSoFar: () => car }, arrive)
  return { asked, arrive, ...levels }
}
const level = (title: string, ...names: string[]) => ({ title, options: names.map(option) })

test('another choice takes along what hung on the earlier one, and late answers belong to nobody', async () => {
  const { asked, arrive, steps, start, choose } = slowLevels()
  start(option('奥迪'))
  await asked[0]!.answer(level('车系', 'A4', 'A6'))
  choose(0, option('A4'))
  choose(0, option('A6'))
  await asked[2]!.answer(level('年款', '2021'))
  await asked[1]!.answer(level('年款', '1999'))
  expect(steps.value.map(({ title, name, options }) => [title, name, options.length])).toEqual([
    ['车系', 'A6', 2],
    ['年款', '', 1],
  ])
  choose(1, option('2021'))
  choose(0, option('A4'))
  await asked[3]!.answer(car)
  expect(arrive).not.toHaveBeenCalled()
  await asked[4]!.answer(car)
  expect(arrive).toHaveBeenCalledExactlyOnceWith(car, [{ value: '车系', name: 'A4' }])
})

test('who corrects an earlier choice is left to it, and goes on by leaving it as it is', async () => {
  const { asked, arrive, open, start, choose, toggle } = slowLevels()
  start(option('奥迪'))
  await asked[0]!.answer(level('车系', 'A4', 'A6'))
  choose(0, option('A4'))
  toggle(0)
  await asked[1]!.answer(car)
  expect([arrive.mock.calls.length, open.value]).toEqual([0, 0])
  toggle(0)
  await asked[2]!.answer(car)
  expect(arrive).toHaveBeenCalledOnce()
})

test('what could not be had leaves the choices as they are, and can be asked for again', async () => {
  const { asked, arrive, state, steps, start, choose, retry } = slowLevels()
  start(option('奥迪'))
  await asked[0]!.answer(level('车系', 'A4'))
  choose(0, option('A4'))
  await asked[1]!.answer(undefined)
  expect([state.value, steps.value[0]?.name]).toEqual(['failed', 'A4'])
  expect(arrive).not.toHaveBeenCalled()
  retry()
  expect(asked[2]?.path).toBe('奥迪/A4')
})

test('an only choice is taken by itself, on every level', async () => {
  const { asked, steps, start } = slowLevels(true)
  start(option('路特斯'))
  await asked[0]!.answer(level('车系', 'E1'))
  await asked[1]!.answer(level('车型', '手动', '自动'))
  expect(steps.value.map(({ name, isOnly }) => [name, isOnly])).toEqual([
    ['E1', true],
    ['', false],
  ])
})

test('a series has all its years, though the library names one of them with it', async () => {
  const asked = vi.spyOn($u, 'run').mockResolvedValue({ code: 0, msg: '', data: [] })
  const series = { name: 'A4', record: { brand: '奥迪', series: 'A4', year: '2019' } }
  const path = [{ name: '奥迪', record: { brand: '奥迪' } }, series]
  await libraryLevels().next(path)
  expect(asked.mock.lastCall?.[1]).toMatchObject({ brand: '奥迪', series: 'A4', year: '', steps: 2 })
  expect(libraryLevels().carSoFar(path)).toMatchObject({ series: 'A4', year: '' })
})
