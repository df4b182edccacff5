import { expect, test, vi } from 'vitest'
import { $u } from '@/api'
import { apiGo } from '@/api/gateway'
import { noVehicle } from '@/store'
import { careOf, readConfigurations } from '@/vehicles/careOf'

const api = vi.spyOn($u, 'api')
const bot = vi.spyOn(apiGo, 'httpBot')
const refusal = { errMsg: 'request:ok', data: { code: 1002, msg: 'No data', data: null } }

test.each([
  ['is known', { code: 0, data: { grade: 'API SP' } }, { code: '0', data: [] }, false, false],
  ['nobody knows', refusal, null, true, false],
  ['could not be asked for', undefined, { code: '0', data: [] }, true, true],
  ['lacks its products', { code: 0, data: { grade: 'API SP' } }, false, true, true],
])('care that %s', async (_what, fluid, products, isPart, isLost) => {
  api.mockImplementation(() => (fluid && 'code' in fluid ? Promise.resolve(fluid) : Promise.reject(fluid)) as never)
  bot.mockResolvedValue(products as never)
  expect(await careOf(noVehicle, ['1'], '油液水', '机油')).toMatchObject({ isPart, isLost })
})

test('of a car that the service doesn’t know there is no oil', async () => {
  api.mockResolvedValue({ code: 0, data: { grade: 'API SP' } } as never)
  bot.mockResolvedValue({ code: '0', data: [{ lyProduct: {} }] } as never)
  expect(await careOf({ ...noVehicle, vin: 'V' }, [], '油液水', '机油')).toEqual({ facts: [] })
})

test.each([
  ['configuration', (gear?: string) => ({ vehicleConfig: { 变速箱: gear } })],
  ['gearbox', (gear?: string) => ({ transmissionType: gear })],
])('of cars with the same %s only one is offered', async (_what, dataWith) => {
  const gears: Record<string, string> = { 1: '手动', 2: '自动', 3: '自动' }
  api.mockImplementation(
    async (_name, { levelId }: any = {}) =>
      ({ code: 0, data: { modelName: '云岭', ...dataWith(gears[levelId]) } }) as never,
  )
  expect((await readConfigurations(['1', '2', '3']))?.map(({ id }) => id)).toEqual(['1', '2'])
  expect(await readConfigurations(['2', '3'])).toHaveLength(1)
})
