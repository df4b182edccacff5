import { expect, test } from 'vitest'
import { useCounters } from '@/home/counters'
import { flatten } from '@/home/menu'
import { storage } from '@/runtime/storage'
import { permissionTree } from '../../../standin/seed/jobs.ts'
import { connect } from '../connect.ts'

test('what waits where somebody has no way to is counted, and leads nowhere', async () => {
  connect().signIn('storeman')
  storage.set('routerList', flatten(permissionTree('storeman')))
  const { counters, load } = useCounters()
  await load()
  const shown = counters.value.map(({ rule, count }) => [rule.label, count !== undefined, Boolean(rule.page)])
  expect(shown).toContainEqual(['盘点待审', true, true])
  expect(shown).toContainEqual(['盈亏待审', true, false])
})
