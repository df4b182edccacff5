import { expect, test, vi } from 'vitest'
import { $u } from '@/api'
import { noVehicle, useStore } from '@/store'
import { findCar } from '@/vehicles/readVin'

test('the car that was named last is the current one, however late an earlier number is answered', async () => {
  const answers: (() => void)[] = []
  vi.spyOn($u, 'run').mockImplementation((name) =>
    name === 'carvinGetVehicleConfig'
      ? new Promise((resolve) => answers.push(() => resolve({ code: 0, msg: '', data: { modelName: '车' } })))
      : Promise.resolve(undefined),
  )
  const store = useStore()
  const both = [findCar('FIRST'), findCar('SECOND')]
  answers[0]!()
  answers[1]!()
  expect((await Promise.all(both)).map((car) => car?.vin)).toEqual([undefined, 'SECOND'])
  expect(store.vehicle.vin).toBe('SECOND')

  const late = findCar('THIRD')
  store.setVehicle({ ...noVehicle, modelName: '选择的车' })
  answers[2]!()
  expect([await late, store.vehicle.modelName]).toEqual([undefined, '选择的车'])
})
