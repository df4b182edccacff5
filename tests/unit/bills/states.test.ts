import { expect, test } from 'vitest'
import { billState, billStates } from '@/bills/states'

test.each([
  [{ approval: 2, isarrear: 0 }, '已结算'],
  [{ approval: '2', isarrear: '1' }, '挂账结算'],
  [{ approval: 1, isarrear: 1 }, '已审核'],
])('a bill with %o is %s', (bill, name) => {
  expect(billState(bill, billStates)?.name).toBe(name)
})
