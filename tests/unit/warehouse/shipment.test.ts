import { expect, it, vi } from 'vitest'
import { $u } from '@/api'
import { isSent } from '@/warehouse/shipment'

const own = { carryname: '顺途速递', carryinvoiceno: 'ST100' }

it.each([
  ['have gone with it', 3, [own], true],
  ['wait', 2, [], false],
  [
    'were sent by a colleague',
    3,
    [
      { ...own, carryinvoiceno: 'ST200' },
      { ...own, carryname: '别家物流' },
    ],
    false,
  ],
  ['have gone, nobody knows how', 3, undefined, undefined],
])('after a lost answer the boxes of a shipment %s', async (_name, status, notes, isOwn) => {
  const rows = { packagemGetDetailsList: [{ packagemcode: 'ZX1', status }], transportmPage: notes }
  vi.spyOn($u, 'run').mockImplementation(async (name) => {
    const data = rows[name as keyof typeof rows]
    return data && { code: 0, msg: '', data }
  })
  expect(await isSent({ compnaycode: 'K1' }, ['ZX1'], own)).toBe(isOwn)
})
