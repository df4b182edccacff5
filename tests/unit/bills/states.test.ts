import { expect, test } from 'vitest'
import { billState, billStates } from '@/bills/states'

test.each([
  [{ approval: 2, isarrear: 0 }, '已结算', 'good'],
  [{ approval: '2', isarrear: '1' }, '已结算·挂账', 'info'],
  [{ approval: 1, isarrear: 1 }, '已审核', 'info'],
])('a bill with %o is %s', (bill, name, tone) => {
  expect(billState(bill, billStates)).toMatchObject({ name, tone })
})
